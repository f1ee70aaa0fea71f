#include "services/service_settings.h"

#include "core/per_game.h"
#include "engine/files/files.h"
#include "engine/files/json.h"
#include "engine/run/task.h"
#include "services/deadline.h"

namespace {

struct Stored {
  ServiceSettings settings;
  Stored() {
    auto text = Files::read("services.json");
    if (!text) return;
    if (auto read = fromJson<ServiceSettings>(*text))
      settings = *read;
    else
      logError("services.json cannot be read; the local services stand in");
  }
};
PerGame<Stored> stored;

}  // namespace

ServiceSettings& ServiceSettings::Get() { return stored->settings; }

bool SafeAddress(std::string_view url) {
  if (url.starts_with("https://")) return true;
  for (std::string_view own : {"http://127.0.0.1", "http://localhost", "http://[::1]"}) {
    if (!url.starts_with(own)) continue;
    // The next character must end the host: "localhost:8080" and "localhost/x" pass,
    // "localhost.example" does not.
    char next = url.size() > own.size() ? url[own.size()] : '/';
    if (next == ':' || next == '/') return url.substr(0, url.find('/', 7)).find('@') == url.npos;
  }
  return false;
}

std::string Masked(std::string_view secret) { return secret.empty() ? "" : "***"; }

Task<> Behave(ServiceMood mood) {
  co_await nextFrame();
  if (mood == ServiceMood::late) co_await unscaledSeconds(usualDeadline + 1).orQuit();
  if (mood == ServiceMood::silent) co_await until([] { return quitting(); }).orQuit();
  if (mood == ServiceMood::unreachable) throw std::runtime_error("网络连接失败");
  if (mood == ServiceMood::refuses) throw std::runtime_error("服务拒绝了请求");
}
