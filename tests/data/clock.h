// Sets the game's clock, as the server's answer would.
#pragma once

#include "core/time/network_time.h"

// Feeds the date through the normal fetch, written as UTC text like an HTTP date. The weekday is
// "Tue" for any date, so nothing may depend on it.
inline void SetClock(Date local) {
  static const char* const months[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                       "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
  local.kind = Date::Kind::Local;
  const Date utc = local.toUniversal();
  const std::string text = utc.text("dd ") + months[utc.month() - 1] + utc.text(" yyyy HH:mm:ss");
  // Taking the string by value gives the coroutine its own copy.
  const auto answer = [](std::string date) -> Task<std::string> { co_return date; };
  NetworkTime::askServer = {unowned, [=] { return answer("Tue, " + text + " GMT"); }};
  NetworkTime::FetchTimeFromSdk({}, {}, 1);
  // Taken away again, so that later fetches don't get this old date.
  NetworkTime::askServer = nullptr;
}
