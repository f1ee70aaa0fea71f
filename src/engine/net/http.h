// Questions to servers. The frame goes on meanwhile; the answer comes in the pump of a later one.
//
//   Task<> Clock::Ask() {
//     HttpAnswer answer = co_await http(HttpRequest(joinUrl(server, "/v1/time")));
//     if (answer.ok()) Use(answer.header("Date"), answer.body);
//   }
//
// Certificates are always checked. A request never throws: what went wrong stands in the answer.
#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/run/task.h"

namespace engine {

using HttpHeaders = std::vector<std::pair<std::string, std::string>>;

struct HttpRequest {
  // A constructor, because some compilers destroy twice what is put together with braces inside a co_await.
  HttpRequest(std::string url = {}) : url(std::move(url)) {}

  std::string url;  // http or https
  std::string method = "GET";
  HttpHeaders headers;
  std::string body;     // sent as it is; say its Content-Type in the headers if the server wants one
  double timeout = 10;  // seconds for everything
};

struct HttpAnswer {
  int status = 0;  // 0: no connection, or none in time
  std::string body;
  HttpHeaders headers;
  std::string error;  // in words, when there was no whole answer

  bool ok() const { return error.empty() && status >= 200 && status < 300; }
  std::string_view header(std::string_view name) const;  // upper and lower case are the same; empty without it
};

Task<HttpAnswer> http(HttpRequest request);

}  // namespace engine
