/*
 * Tests requests against small servers on this machine, so that no outside network is needed, and
 * the joining, escaping and hashing of text beside them. A request gives a task at once, and its
 * answer arrives while the game's frames run, so the tests keep the Driver going until the task is
 * done. Failures without a connection come back as answers too, with status 0 and an error text.
 */
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <thread>

#include "engine/net/http.h"
#include "engine/net/url.h"
#include "engine/run/time.h"
#include "engine/testing/driver.h"
#include "engine/testing/local_server.h"

using namespace engine;

namespace {

// Answers with what the path stands for; /echo gives back the request itself.
struct Server : LocalServer {
  // No value means that the request stays unanswered. /endless sends 20 MiB, /torn promises ten
  // bytes and sends four, and /moved carries a Date of its own that must not show in the final
  // answer.
  Server()
      : LocalServer([](const std::string& path, const std::string& request) -> std::optional<std::string> {
          if (path == "/silence") return std::nullopt;
          if (path == "/endless") return reply(std::string(20 << 20, 'x'));
          if (path == "/torn") return "200 OK\r\nContent-Length: 10\r\n\r\nhalf";
          if (path == "/missing") return reply("没有", "404 Not Found");
          if (path == "/moved") return reply(request, "302 Found\r\nLocation: /echo\r\nDate: old");
          return reply(request);
        }) {}
};

// Waits in real time, since the server does not follow the game's clock. The first check makes
// sure that the answer does not arrive within the call itself.
HttpAnswer answerOf(Driver& game, HttpRequest request) {
  Task<HttpAnswer> task = http(std::move(request));
  EXPECT_FALSE(task.done()) << "answers come in the pump";
  game.untilReally([&] { return task.done(); });
  return task.result();
}

TEST(Http, SendsExactlyWhatWasAskedAndReadsTheAnswer) {
  Driver game;
  Server server;
  HttpRequest request(server.url("/echo"));
  request.method = "POST";
  request.headers = {{"X-Sect", "青云"}};
  request.body = "{\"名\":1}";
  HttpAnswer answer = answerOf(game, request);
  EXPECT_TRUE(answer.ok()) << answer.error;
  // The body is the request as the server received it, so the exact bytes that were sent can be
  // checked.
  EXPECT_TRUE(answer.body.starts_with("POST /echo HTTP/1.1\r\n"));
  EXPECT_NE(answer.body.find("\r\nX-Sect: 青云\r\n"), std::string::npos);
  EXPECT_TRUE(answer.body.ends_with("\r\n\r\n{\"名\":1}"));
  EXPECT_EQ(answer.body.find("Content-Type"), std::string::npos) << "none unless the caller names one";
  // Names of headers are compared without regard to case, and a header that is absent gives an
  // empty text.
  EXPECT_EQ(answer.header("dAte"), "Mon, 06 Jan 2025 08:00:00 GMT");
  EXPECT_EQ(answer.header("Trace"), "");

  answer = answerOf(game, server.url("/missing"));
  EXPECT_FALSE(answer.ok());
  EXPECT_EQ(answer.status, 404);
  EXPECT_EQ(answer.body, "没有");

  answer = answerOf(game, server.url("/moved"));
  EXPECT_TRUE(answer.ok());
  EXPECT_EQ(answer.header("Date"), "Mon, 06 Jan 2025 08:00:00 GMT") << "the headers of the last answer only";
}

TEST(Http, AnswersWithoutAConnectionToo) {
  Driver game;
  Server server;
  HttpRequest impatient(server.url("/silence"));
  impatient.timeout = 0.05;
  HttpAnswer answer = answerOf(game, impatient);
  EXPECT_EQ(answer.status, 0);
  EXPECT_FALSE(answer.error.empty());
  for (const std::string& url : {std::string("http://127.0.0.1:1/"), std::string("file:///etc/hostname"),
                                 std::string("no address"), server.url("/endless"), server.url("/torn")}) {
    answer = answerOf(game, url);
    EXPECT_FALSE(answer.ok()) << url;
    // For /torn four bytes did arrive, but a part of an answer must not be handed out as its body.
    EXPECT_EQ(answer.body, "") << url;
  }
  HttpRequest smuggling(server.url("/echo"));
  // The line break would turn one header into two. The result is there without a single frame, so
  // the request is refused before anything is sent.
  smuggling.headers = {{"X-Name", "a\r\nX-Admin: 1"}};
  EXPECT_FALSE(http(smuggling).result().ok());
}

TEST(Http, EndsWithTheGameWhileOneWaits) {
  // Declared before the game and so destroyed after it: the server outlives the request that waits
  // for it.
  Server server;
  Driver game;
  Task<HttpAnswer> task = http(server.url("/silence"));
  game.restart();
  EXPECT_EQ(task.state(), TaskState::Cancelled);
  // Cancelling must leave the network usable for the game that follows.
  EXPECT_TRUE(answerOf(game, server.url("/echo")).ok());
}

TEST(Http, RefusesServersWithoutAValidCertificate) {
  Driver game;
  const uint16_t port = Server().port();  // free again by the time the command listens
  std::string files = game.dataFolder() + "server", address = toText(port);
  // The certificate is signed with its own key, so no authority vouches for it. The address in it
  // is right, which leaves the missing trust as the reason to refuse.
  std::string make = "openssl req -x509 -newkey rsa:2048 -nodes -days 2 -subj /CN=127.0.0.1 -keyout " + files +
                     ".key -out " + files + ".pem >/dev/null 2>&1";
  ASSERT_EQ(std::system(make.c_str()), 0);
  pid_t server = fork();
  if (server == 0) {
    execlp("openssl", "openssl", "s_server", "-quiet", "-www", "-accept", address.c_str(), "-key",
           (files + ".key").c_str(), "-cert", (files + ".pem").c_str(), nullptr);
    // Only reached if openssl could not be started, as execlp does not return otherwise.
    _exit(1);
  }
  HttpAnswer answer;
  for (Stopwatch watch; watch.milliseconds() < 20'000;) {  // until it listens
    answer = answerOf(game, format("https://127.0.0.1:{0}/", port));
    // Matches both Connect and connect. As long as the error speaks of connecting, the server is
    // not listening yet and the request is repeated, for 20 seconds at most.
    if (answer.error.find("onnect") == std::string::npos) break;
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
  }
  kill(server, SIGTERM);
  waitpid(server, nullptr, 0);
  // Status 0 shows that no answer was accepted, and the error must name the certificate, or a
  // server that never started would pass as a refusal.
  EXPECT_EQ(answer.status, 0);
  EXPECT_NE(answer.error.find("certificate"), std::string::npos) << answer.error;
}

TEST(Url, JoinsReferences) {
  // The last part, d;p, and the query give way to a relative path, while an empty reference keeps
  // both. Climbing above the root stops there, so three steps up give the same as two. Dots after
  // a question mark belong to the query and stay.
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
  // The base has no path at all, so the slash between host and reference has to be added.
  EXPECT_EQ(joinUrl("https://uos.example", "v1/time"), "https://uos.example/v1/time");
}

TEST(Url, EscapesAndSigns) {
  // Works byte by byte: 门 is three bytes in UTF-8 and becomes three escapes. The slash is escaped
  // too, so this suits single parts of an address and not whole ones.
  EXPECT_EQ(escapeUrl("x y&门-._~/"), "x%20y%26%E9%97%A8-._~%2F");
  EXPECT_EQ(sha1("abc"), "a9993e364706816aba3e25717850c26c9cd0d89d");
  // 64 bytes fill one block of SHA-1 exactly, so the padding has to go into a second one.
  EXPECT_EQ(sha1(std::string(64, 'a')), "0098ba824b5c16427bd7a1122a5a442a25ec644d");
}

}  // namespace
