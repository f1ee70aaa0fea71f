/*
 * Reflection entries for both base components, which list no fields.
 */
#include "core/kro_behaviour.h"

REFLECT(KroBehaviour) {}
REFLECT(SimpleKroBehaviour) {}
