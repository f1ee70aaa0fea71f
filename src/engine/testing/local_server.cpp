/*
 * Answers HTTP requests on a loopback port from a thread of its own, one connection after another.
 * The constructor listens before the thread starts, so port_ is known by then.
 */
#include "engine/testing/local_server.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

namespace engine {
namespace {

int listenLocally(uint16_t& port) {
  int server = socket(AF_INET, SOCK_STREAM, 0);
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t size = sizeof address;
  if (bind(server, reinterpret_cast<sockaddr*>(&address), size) || listen(server, 8)) return -1;
  // The port was left at 0, so the system picked a free one, which is read back here.
  getsockname(server, reinterpret_cast<sockaddr*>(&address), &size);
  port = ntohs(address.sin_port);
  return server;
}

std::string readRequest(int client) {
  std::string request;
  char part[4096];
  while (true) {
    ssize_t got = recv(client, part, sizeof part, 0);
    if (got <= 0) return request;
    request.append(part, static_cast<size_t>(got));
    size_t end = request.find("\r\n\r\n");
    if (end == request.npos) continue;
    size_t at = request.find("Content-Length: ");
    size_t length = at < end ? std::stoul(request.substr(at + 16)) : 0;
    // With the blank line at 96 and a length of 20, the request is whole at 120 bytes.
    if (request.size() >= end + 4 + length) return request;
  }
}

}  // namespace

std::string LocalServer::reply(std::string_view body, std::string_view head) {
  return format("{0}\r\nDate: Mon, 06 Jan 2025 08:00:00 GMT\r\nContent-Length: {1}\r\nConnection: close\r\n\r\n{2}",
                head, body.size(), body);
}

LocalServer::LocalServer(Answer answer)
    : answer_(std::move(answer)), socket_(listenLocally(port_)), thread_([this] { serve(); }) {}

LocalServer::~LocalServer() {
  // Wakes the thread out of accept(), which then fails and ends serve(). The sockets are closed
  // only after the join, as the thread uses them and silent_ until then.
  shutdown(socket_, SHUT_RDWR);
  thread_.join();
  close(socket_);
  for (int client : silent_) close(client);
}

void LocalServer::serve() {
  for (int client; (client = accept(socket_, nullptr, nullptr)) >= 0;) {
    std::string request = readRequest(client);
    // "GET /gift HTTP/1.1" gives "/gift".
    std::string path = request.substr(request.find(' ') + 1, request.find(" HTTP") - request.find(' ') - 1);
    auto answer = answer_(path, request);
    if (!answer) {
      // Stays open without a word, so the client waits until the server is destroyed.
      silent_.push_back(client);
      continue;
    }
    *answer = "HTTP/1.1 " + *answer;
    for (size_t sent = 0; sent < answer->size();) {
      // write() may take only a part, so the rest is sent in further turns.
      ssize_t part = write(client, answer->data() + sent, answer->size() - sent);
      if (part <= 0) break;
      sent += static_cast<size_t>(part);
    }
    close(client);
  }
}

}  // namespace engine
