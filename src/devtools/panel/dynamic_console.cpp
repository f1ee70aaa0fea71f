/*
 * Collects log lines in one list for each kind and shows the latest of a chosen category. Logging
 * threads only append under `lists_` and raise `stale_`; the labels are rebuilt later from
 * onFrame, so a burst of lines costs one rebuild.
 */
#include "devtools/panel/dynamic_console.h"

#include "engine/text/text.h"
#include "ui/kit/widget.h"

REFLECT(DynamicConsole) {
  AUTHORED(selectedCategory, isConsoleVisible, logStyle, warningStyle, errorStyle, maxVisibleLines, page, linePrefab);
  METHODS(ToggleConsole, SelectCategory);
}

void DynamicConsole::onEnable() {
  listener_ = addLogListener([this](const LogLine& line) { HandleLog(line.text, line.stack, line.kind); });
}

void DynamicConsole::onDisable() { removeLogListener(listener_); }

void DynamicConsole::HandleLog(const std::string& logString, const std::string&, LogKind type) {
  const std::lock_guard lock(lists_);
  if (type == LogKind::Error) errorMessages.push_back("[Error] " + logString);
  if (type == LogKind::Warning) warningMessages.push_back("[Warning] " + logString);
  if (type == LogKind::Debug) logMessages.push_back("[Log] " + logString);
  stale_ = true;
}

std::vector<DynamicConsole::Line> DynamicConsole::Latest(const std::string& category) {
  const std::lock_guard lock(lists_);
  std::vector<Line> lines;
  // Walks from the newest line back, and the kinds share one limit in the order of the calls
  // below. With a limit of 30, 10 errors and 50 warnings give 10 errors, 20 warnings and no plain
  // lines. The final reversal puts the errors at the bottom, the newest last.
  const auto take = [&](std::string_view kind, const std::vector<std::string>& messages, Color style) {
    if (category != "All" && category != kind) return;
    for (auto at = messages.rbegin(); at != messages.rend() && std::ssize(lines) < maxVisibleLines; ++at)
      lines.push_back({*at, style});
  };
  take("Error", errorMessages, errorStyle);
  take("Warning", warningMessages, warningStyle);
  take("Log", logMessages, logStyle);
  std::ranges::reverse(lines);
  return lines;
}

void DynamicConsole::DisplayLogs(const std::string& category) {
  Fill(lines_, linePrefab, Latest(category), [](Text& label, const Line& line) {
    label.text = escapeText(line.text);
    label.colour = line.style;
  });
}

void DynamicConsole::ToggleConsole() { isConsoleVisible = !isConsoleVisible; }

void DynamicConsole::SelectCategory(std::string category) {
  selectedCategory = std::move(category);
  stale_ = true;
}

void DynamicConsole::onFrame() {
  page->setActive(isConsoleVisible);
  // A hidden console leaves the flag raised, so it catches up when opened. The flag is lowered
  // before the lists are read: a line that arrives during the rebuild raises it again and is not
  // lost.
  if (isConsoleVisible && stale_.exchange(false)) DisplayLogs(selectedCategory);
}
