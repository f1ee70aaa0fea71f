// A web server on this machine for tests of what goes over the network.
//
//   LocalServer server([](const std::string& path, const std::string& request) { return LocalServer::reply("{}"); });
//   http(HttpRequest(server.url("/gift")));
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <thread>
#include <vector>

#include "engine/base/text.h"

namespace engine {

class LocalServer {
 public:
  // The whole answer behind "HTTP/1.1 "; none: silence. Runs on the server's own thread.
  using Answer = std::function<std::optional<std::string>(const std::string& path, const std::string& request)>;
  static std::string reply(std::string_view body, std::string_view head = "200 OK");

  explicit LocalServer(Answer answer);
  ~LocalServer();
  std::string url(std::string_view path = {}) const { return format("http://127.0.0.1:{0}{1}", port_, path); }

  uint16_t port() const { return port_; }

 private:
  void serve();

  Answer answer_;
  uint16_t port_ = 0;
  int socket_;
  std::vector<int> silent_;
  std::thread thread_;
};

}  // namespace engine
