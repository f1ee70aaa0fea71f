// Names of code and files made readable, and the other way round. Upper and lower case are those of Latin letters.
#pragma once

#include <string>
#include <string_view>

#include "core/game.h"

namespace TextUtils {

std::string Humanize(const FormatArg& source);              // max_hp-value is Max Hp Value
std::string ProcessID(std::string_view text, bool isPath);  // all but letters, digits, - and _ (and /) becomes -
std::string ProcessScriptName(std::string text);            // without blanks
std::string ProcessNamespace(std::string text);             // a.b.ui is Ui

}  // namespace TextUtils

namespace OtherTool {

std::string SubtractStrings(std::string_view stringA,
                            std::string_view stringB);  // the characters that only the first has

}  // namespace OtherTool
