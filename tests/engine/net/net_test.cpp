#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <thread>

#include "engine/net/http.h"
#include "engine/net/url.h"
#include "engine/run/time.h"
#include "engine/testing/driver.h"

using namespace engine;

namespace {

int listenLocally(uint16_t& port) {
  int server = socket(AF_INET, SOCK_STREAM, 0);
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t size = sizeof address;
  if (bind(server, reinterpret_cast<sockaddr*>(&address), size) || listen(server, 8)) return -1;
  getsockname(server, reinterpret_cast<sockaddr*>(&address), &size);
  port = ntohs(address.sin_port);
  return server;
}

// Answers each connection with what its path stands for; /echo gives back the request itself.
class Server {
 public:
  Server() : socket_(listenLocally(port_)), thread_([this] { serve(); }) {}
  ~Server() {
    shutdown(socket_, SHUT_RDWR);
    thread_.join();
    close(socket_);
    for (int client : silent_) close(client);
  }
  std::string url(std::string_view path) const { return format("http://127.0.0.1:{0}{1}", port_, path); }

 private:
  void serve() {
    for (int client; (client = accept(socket_, nullptr, nullptr)) >= 0;) {
      std::string request = read(client);
      std::string path = request.substr(request.find(' ') + 1, request.find(" HTTP") - request.find(' ') - 1);
      if (path == "/silence") {
        silent_.push_back(client);
        continue;
      }
      std::string head = path == "/missing" ? "404 Not Found"
                         : path == "/moved" ? "302 Found\r\nLocation: /echo\r\nDate: old"
                                            : "200 OK";
      std::string body = path == "/missing" ? "没有" : request;
      std::string answer = format(
          "HTTP/1.1 {0}\r\nDate: Mon, 06 Jan 2025 08:00:00 GMT\r\nContent-Length: {1}\r\nConnection: close\r\n\r\n{2}",
          head, body.size(), body);
      EXPECT_EQ(write(client, answer.data(), answer.size()), static_cast<ssize_t>(answer.size()));
      close(client);
    }
  }
  static std::string read(int client) {
    std::string request;
    char part[4096];
    size_t length = 0;
    while (true) {
      ssize_t got = recv(client, part, sizeof part, 0);
      if (got <= 0) return request;
      request.append(part, static_cast<size_t>(got));
      size_t end = request.find("\r\n\r\n");
      if (end == request.npos) continue;
      size_t at = request.find("Content-Length: ");
      length = at < end ? std::stoul(request.substr(at + 16)) : 0;
      if (request.size() >= end + 4 + length) return request;
    }
  }

  uint16_t port_ = 0;
  int socket_;
  std::vector<int> silent_;
  std::thread thread_;
};

// Real time passes while the network works.
HttpAnswer answerOf(Driver& game, HttpRequest request) {
  Task<HttpAnswer> task = http(std::move(request));
  EXPECT_FALSE(task.done()) << "answers come in the pump";
  Stopwatch watch;
  while (!task.done() && watch.milliseconds() < 20000) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    game.frame();
  }
  return task.result();
}

TEST(Http, SendsExactlyWhatWasAskedAndReadsTheAnswer) {
  Driver game;
  Server server;
  HttpAnswer answer = answerOf(
      game, {.url = server.url("/echo"), .method = "POST", .headers = {{"X-Sect", "青云"}}, .body = "{\"名\":1}"});
  EXPECT_TRUE(answer.ok()) << answer.error;
  EXPECT_TRUE(answer.body.starts_with("POST /echo HTTP/1.1\r\n"));
  EXPECT_NE(answer.body.find("\r\nX-Sect: 青云\r\n"), std::string::npos);
  EXPECT_TRUE(answer.body.ends_with("\r\n\r\n{\"名\":1}"));
  EXPECT_EQ(answer.body.find("Content-Type"), std::string::npos) << "none unless the caller names one";
  EXPECT_EQ(answer.header("dAte"), "Mon, 06 Jan 2025 08:00:00 GMT");
  EXPECT_EQ(answer.header("Trace"), "");

  answer = answerOf(game, {.url = server.url("/missing")});
  EXPECT_FALSE(answer.ok());
  EXPECT_EQ(answer.status, 404);
  EXPECT_EQ(answer.body, "没有");

  answer = answerOf(game, {.url = server.url("/moved")});
  EXPECT_TRUE(answer.ok());
  EXPECT_EQ(answer.header("Date"), "Mon, 06 Jan 2025 08:00:00 GMT") << "the headers of the last answer only";
}

TEST(Http, AnswersWithoutAConnectionToo) {
  Driver game;
  Server server;
  HttpAnswer answer = answerOf(game, {.url = server.url("/silence"), .timeout = 0.05});
  EXPECT_EQ(answer.status, 0);
  EXPECT_FALSE(answer.error.empty());
  for (const char* url : {"http://127.0.0.1:1/", "file:///etc/hostname", "no address"}) {
    answer = answerOf(game, {.url = url});
    EXPECT_FALSE(answer.ok()) << url;
    EXPECT_EQ(answer.body, "") << url;
  }
  HttpRequest smuggling{.url = server.url("/echo"), .headers = {{"X-Name", "a\r\nX-Admin: 1"}}};
  EXPECT_FALSE(http(smuggling).result().ok());
}

TEST(Http, EndsWithTheGameWhileOneWaits) {
  Server server;
  Driver game;
  Task<HttpAnswer> task = http({.url = server.url("/silence")});
  game.restart();
  EXPECT_FALSE(task.done());
  EXPECT_TRUE(answerOf(game, {.url = server.url("/echo")}).ok());
}

TEST(Http, RefusesServersWithoutAValidCertificate) {
  if (std::system("command -v openssl >/dev/null")) GTEST_SKIP() << "needs the openssl command";
  Driver game;
  uint16_t port = 0;
  close(listenLocally(port));
  std::string files = game.dataFolder() + "server", address = toText(port);
  std::string make = "openssl req -x509 -newkey rsa:2048 -nodes -days 2 -subj /CN=127.0.0.1 -keyout " + files +
                     ".key -out " + files + ".pem >/dev/null 2>&1";
  ASSERT_EQ(std::system(make.c_str()), 0);
  pid_t server = fork();
  if (server == 0) {
    execlp("openssl", "openssl", "s_server", "-quiet", "-www", "-accept", address.c_str(), "-key",
           (files + ".key").c_str(), "-cert", (files + ".pem").c_str(), nullptr);
    _exit(1);
  }
  HttpAnswer answer;
  for (int i = 0; i < 100; ++i) {  // until it listens
    answer = answerOf(game, {.url = format("https://127.0.0.1:{0}/", port)});
    if (answer.error.find("onnect") == std::string::npos) break;
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
  }
  kill(server, SIGTERM);
  waitpid(server, nullptr, 0);
  EXPECT_EQ(answer.status, 0);
  EXPECT_NE(answer.error.find("certificate"), std::string::npos) << answer.error;
}

TEST(Url, JoinsReferences) {
  constexpr std::string_view base = "http://a/b/c/d;p?q";
  const std::pair<const char*, const char*> cases[] = {
      {"g:h", "g:h"},
      {"g", "http://a/b/c/g"},
      {"g/", "http://a/b/c/g/"},
      {"/g", "http://a/g"},
      {"//g", "http://g"},
      {"?y", "http://a/b/c/d;p?y"},
      {"g?y#s", "http://a/b/c/g?y#s"},
      {"", "http://a/b/c/d;p?q"},
      {"#s", "http://a/b/c/d;p?q#s"},
      {".", "http://a/b/c/"},
      {"..", "http://a/b/"},
      {"../../g", "http://a/g"},
      {"../../../g", "http://a/g"},
      {"/../g", "http://a/g"},
      {"g;x=1/../y", "http://a/b/c/y"},
      {"g?y/../x", "http://a/b/c/g?y/../x"},
  };
  for (auto [reference, joined] : cases) EXPECT_EQ(joinUrl(base, reference), joined) << reference;
  EXPECT_EQ(joinUrl("https://uos.example", "v1/time"), "https://uos.example/v1/time");
}

TEST(Url, EscapesAndSigns) {
  EXPECT_EQ(escapeUrl("x y&门-._~/"), "x%20y%26%E9%97%A8-._~%2F");
  EXPECT_EQ(sha1("abc"), "a9993e364706816aba3e25717850c26c9cd0d89d");
  EXPECT_EQ(sha1(std::string(64, 'a')), "0098ba824b5c16427bd7a1122a5a442a25ec644d");
}

}  // namespace
