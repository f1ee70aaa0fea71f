// What nearly every test uses, beside engine/pch.h.
#include <gtest/gtest.h>
