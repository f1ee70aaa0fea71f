/*
 * Sends HTTP requests with libcurl on a background thread and brings the answers back to the
 * coroutines that asked. http() turns away line breaks, Network::send() files a promise under a
 * number and queues the request, work() makes Transfers of what is queued and drives them, and
 * finish() posts the answer that resolves the promise. The two threads share the queue and the end
 * flag under the mutex; a promise stays with the main thread and is tied to its transfer by the
 * number alone.
 */
#include "engine/net/http.h"

#include <curl/curl.h>

#include <algorithm>
#include <memory>
#include <mutex>
#include <thread>
#include <unordered_map>

#include "engine/base/text.h"
#include "engine/run/app.h"

namespace engine {
namespace {

constexpr size_t longestBody = 16 << 20;  // compressed answers grow a thousandfold

bool sameName(std::string_view a, std::string_view b) {
  // Changes ASCII letters only, whatever the locale: 'A' is 65, and 65 + 32 is 'a'. Other bytes
  // must match exactly.
  auto small = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; };
  return std::ranges::equal(a, b, {}, small, small);
}

// One request on its way, on the network's thread.
struct Transfer {
  uint64_t number;
  HttpRequest request;
  HttpAnswer answer;
  CURL* curl = curl_easy_init();
  curl_slist* headers = nullptr;

  Transfer(uint64_t number, HttpRequest asked) : number(number), request(std::move(asked)) { prepare(); }
  Transfer(const Transfer&) = delete;
  ~Transfer() {
    // The handle goes first, because libcurl does not copy the header list it was given.
    curl_easy_cleanup(curl);
    curl_slist_free_all(headers);
  }

 private:
  void prepare() {
    // libcurl keeps this pointer, so a Transfer must stay at one place in memory until its handle
    // is done.
    curl_easy_setopt(curl, CURLOPT_PRIVATE, this);
    curl_easy_setopt(curl, CURLOPT_URL, request.url.c_str());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR,
                     sameName(request.url.substr(0, 5), "http:") ? "http,https" : "https");
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 10L);
    curl_easy_setopt(curl, CURLOPT_SSL_VERIFYPEER, 1L);
    curl_easy_setopt(curl, CURLOPT_SSL_VERIFYHOST, 2L);
    // Signals for timeouts do not go together with several threads.
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_ACCEPT_ENCODING, "");
    // libcurl reads 0 as no limit, so 0.0002 seconds, which rounds to 0, becomes 1 millisecond.
    curl_easy_setopt(curl, CURLOPT_TIMEOUT_MS, std::max(1L, std::lround(request.timeout * 1000)));
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, &takeBody);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(curl, CURLOPT_HEADERFUNCTION, &takeHeader);
    curl_easy_setopt(curl, CURLOPT_HEADERDATA, this);

    if (request.method == "HEAD") {
      curl_easy_setopt(curl, CURLOPT_NOBODY, 1L);
    } else if (!request.body.empty() || request.method == "POST" || request.method == "PUT") {
      // With the size given, a body may hold zero bytes. libcurl does not copy the body either; it
      // is read from `request` during the transfer.
      curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
      curl_easy_setopt(curl, CURLOPT_POSTFIELDS, request.body.data());
      // The library would name a content type of its own and ask before it sends large bodies.
      headers = curl_slist_append(headers, "Content-Type:");
      headers = curl_slist_append(headers, "Expect:");
    }
    // The library knows what becomes of its own methods after a redirection.
    if (request.method != "HEAD" && request.method != "GET" && request.method != "POST")
      curl_easy_setopt(curl, CURLOPT_CUSTOMREQUEST, request.method.c_str());
    // In libcurl's list "Name;" sends a header without a value, whereas "Name:" would take the
    // header out.
    for (const auto& [name, value] : request.headers)
      headers = curl_slist_append(headers, (name + (value.empty() ? ";" : ": " + value)).c_str());
    curl_easy_setopt(curl, CURLOPT_HTTPHEADER, headers);
  }

  // The unnamed number is the size of an item, which libcurl gives as 1, so `count` is in bytes.
  static size_t takeBody(const char* bytes, size_t, size_t count, void* self) {
    std::string& body = static_cast<Transfer*>(self)->answer.body;
    if (body.size() + count > longestBody) return 0;  // ends the transfer
    body.append(bytes, count);
    return count;
  }
  static size_t takeHeader(const char* bytes, size_t, size_t count, void* self) {
    HttpHeaders& all = static_cast<Transfer*>(self)->answer.headers;
    std::string_view line(bytes, count);
    size_t colon = line.find(':');
    if (line.starts_with("HTTP/"))
      all.clear();  // the answer after a redirection
    else if (colon != line.npos)
      all.emplace_back(trim(line.substr(0, colon)), trim(line.substr(colon + 1)));
    return count;
  }
};

// All transfers share a thread. It starts with the first request and ends with the game.
class Network {
 public:
  static Network& get() {
    static Network* network = new Network;
    return *network;
  }

  Task<HttpAnswer> send(HttpRequest request) {
    Promise<HttpAnswer> promise;
    uint64_t number = ++last_;
    waiting_.emplace(number, promise);
    {
      std::lock_guard lock(mutex_);
      asked_.emplace_back(number, std::move(request));
    }
    // Breaks off the poll in work(), which could otherwise sleep for up to a second before it sees
    // the request.
    if (thread_.joinable())
      curl_multi_wakeup(multi_);
    else
      start();
    return promise.task();
  }

  void stop() {
    if (!thread_.joinable()) return;
    {
      std::lock_guard lock(mutex_);
      ending_ = true;
    }
    curl_multi_wakeup(multi_);
    // After the join nobody else uses multi_, so it can be cleaned up. The thread is then no
    // longer joinable, and a later send() starts a new one.
    thread_.join();
    curl_multi_cleanup(multi_);
    asked_.clear();
    waiting_.clear();
  }

 private:
  void start() {
    // Runs once, even when start() is called again after stop().
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    static_cast<void>(ready);
    multi_ = curl_multi_init();
    ending_ = false;
    thread_ = std::thread([this] { work(); });
  }

  void work() {
    std::vector<std::unique_ptr<Transfer>> running;
    while (takeAsked(running)) {
      int active = 0;
      curl_multi_perform(multi_, &active);
      int left = 0;
      while (CURLMsg* message = curl_multi_info_read(multi_, &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        Transfer* transfer = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
        // The result is passed by value, since removing the handle in finish() makes the message
        // invalid. The Transfer itself is destroyed only afterwards.
        finish(*transfer, message->data.result);
        std::erase_if(running, [&](const auto& one) { return one.get() == transfer; });
      }
      curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
    }
    // Handles must leave multi_ before their Transfers are destroyed at the end of this function.
    for (const auto& transfer : running) curl_multi_remove_handle(multi_, transfer->curl);
  }

  bool takeAsked(std::vector<std::unique_ptr<Transfer>>& running) {
    std::vector<std::pair<uint64_t, HttpRequest>> asked;
    {
      std::lock_guard lock(mutex_);
      if (ending_) return false;
      // The swap keeps the lock short; the handles are set up outside it.
      asked.swap(asked_);
    }
    for (auto& [number, request] : asked) {
      running.push_back(std::make_unique<Transfer>(number, std::move(request)));
      curl_multi_add_handle(multi_, running.back()->curl);
    }
    return true;
  }

  void finish(Transfer& transfer, CURLcode result) {
    HttpAnswer answer;  // nothing of one that was cut off
    long status = 0;
    curl_easy_getinfo(transfer.curl, CURLINFO_RESPONSE_CODE, &status);
    if (result == CURLE_OK)
      answer = std::move(transfer.answer), answer.status = static_cast<int>(status);
    else
      answer.error = curl_easy_strerror(result);
    curl_multi_remove_handle(multi_, transfer.curl);
    post([this, number = transfer.number, answer = std::move(answer)] {
      // The promise leaves the map before it is resolved, so an asker that sends again at once may
      // change the map. After stop() the number is not found and the answer is dropped.
      auto asker = waiting_.extract(number);
      if (!asker.empty()) asker.mapped().resolve(answer);
    });
  }

  CURLM* multi_ = nullptr;
  std::thread thread_;
  std::mutex mutex_;  // guards the next two
  std::vector<std::pair<uint64_t, HttpRequest>> asked_;
  bool ending_ = false;
  // Of the main thread alone.
  uint64_t last_ = 0;
  std::unordered_map<uint64_t, Promise<HttpAnswer>> waiting_;
};

[[maybe_unused]] const int service = App::service(nullptr, [] { Network::get().stop(); });

// The length is given because the zero byte would otherwise end the literal early.
bool oneLine(std::string_view text) { return text.find_first_of(std::string_view("\r\n\0", 3)) == text.npos; }

}  // namespace

std::string_view HttpAnswer::header(std::string_view name) const {
  // Of several headers with the same name the first counts. The view points into this answer and
  // lives no longer than it.
  for (const auto& [key, value] : headers)
    if (sameName(key, name)) return value;
  return {};
}

Task<HttpAnswer> http(HttpRequest request) {
  // A line break inside would smuggle in headers of its own.
  bool clean = oneLine(request.url) && oneLine(request.method);
  for (const auto& [name, value] : request.headers) clean = clean && oneLine(name) && oneLine(value);
  if (!clean) {
    HttpAnswer refused;
    refused.error = "line break in a request";
    co_return refused;
  }
  co_return co_await Network::get().send(std::move(request));
}

}  // namespace engine
