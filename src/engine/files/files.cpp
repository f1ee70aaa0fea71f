#include "engine/files/files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <condition_variable>
#include <cstring>
#include <deque>
#include <filesystem>
#include <mutex>
#include <set>
#include <thread>

#include "engine/base/log.h"
#include "engine/run/app.h"

namespace engine {

std::optional<std::string> readWhole(const std::string& path) {
  int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (file < 0) return std::nullopt;
  struct stat about;
  const bool known = fstat(file, &about) == 0 && S_ISREG(about.st_mode);
  std::string text(known ? static_cast<size_t>(about.st_size) : 0, '\0');
  size_t done = 0;
  while (done < text.size()) {
    ssize_t count = ::read(file, text.data() + done, text.size() - done);
    if (count < 0 && errno == EINTR) continue;
    if (count <= 0) break;
    done += static_cast<size_t>(count);
  }
  ::close(file);
  if (!known || done < text.size()) return std::nullopt;
  return text;
}

namespace {

constexpr const char *versionBefore = ".old", *unfinished = ".new";

// Empty when it worked, else what the system says.
std::string systemError() { return std::strerror(errno); }

std::string writeWhole(const std::string& path, const std::string& text) {
  int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
  if (file < 0) return systemError();
  std::string error;
  for (size_t done = 0; done < text.size() && error.empty();) {
    ssize_t count = ::write(file, text.data() + done, text.size() - done);
    if (count >= 0)
      done += static_cast<size_t>(count);
    else if (errno != EINTR)
      error = systemError();
  }
  if (error.empty() && fsync(file) != 0) error = systemError();
  if (::close(file) != 0 && error.empty()) error = systemError();
  return error;
}

void syncFolder(const std::string& folder) {
  int file = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (file < 0) return;
  fsync(file);
  ::close(file);
}

// There is a file of this name from the first write to the removal, or at least its version before.
std::string replace(const std::string& path, const std::string& text) {
  std::error_code ignored;
  std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
  std::string error = writeWhole(path + unfinished, text);
  if (!error.empty()) {
    unlink((path + unfinished).c_str());
    return error;
  }
  if (rename(path.c_str(), (path + versionBefore).c_str()) != 0 && errno != ENOENT) return systemError();
  return rename((path + unfinished).c_str(), path.c_str()) == 0 ? "" : systemError();
}

std::string erase(const std::string& path) {
  // The version before goes first: alone it would pass for the newest.
  for (const std::string& name : {path + unfinished, path + versionBefore, path})
    if (unlink(name.c_str()) != 0 && errno != ENOENT) return systemError();
  return "";
}

// The thread that writes. Everything queued stays visible to reads until the disk holds it.
class Disk {
 public:
  using Text = std::shared_ptr<const std::string>;  // none: the file is removed

  void queue(std::string path, Text text) {
    std::lock_guard guard(lock_);
    // Of neighbouring versions of one file the last is enough; the first in the queue may be in the making.
    if (queue_.size() > 1 && queue_.back().path == path) {
      queue_.back().text = std::move(text);
    } else {
      queue_.push_back({std::move(path), std::move(text)});
    }
    if (!thread_.joinable()) thread_ = std::thread([this] { work(); });
    wake_.notify_one();
  }

  // Whether a change is waiting, and the text it leaves.
  std::optional<Text> waiting(const std::string& path) {
    std::lock_guard guard(lock_);
    for (auto change = queue_.rbegin(); change != queue_.rend(); ++change)
      if (change->path == path) return change->text;
    return std::nullopt;
  }

  bool flush() {
    std::unique_lock guard(lock_);
    int before = refusals_;
    // An attempt that is under way may fail for a reason that has just gone.
    refused_ = 0;
    firstCounted_ = attempts_ + 1;
    hurry_ = true;
    wake_.notify_one();
    settled_.wait(guard, [&] { return idle() || refusals_ > before; });
    hurry_ = false;
    return idle();
  }

  void close() {
    flush();
    {
      std::lock_guard guard(lock_);
      closing_ = true;
      wake_.notify_one();
    }
    if (thread_.joinable()) thread_.join();
    thread_ = {};
    closing_ = false;
    queue_.clear();
  }

 private:
  struct Change {
    std::string path;
    Text text;
    bool reported = false;
  };

  bool idle() const { return queue_.empty() && touched_.empty(); }

  void work() {
    std::unique_lock guard(lock_);
    while (!closing_) {
      if (queue_.empty()) {
        syncFolders(guard);
        if (!queue_.empty()) continue;
        settled_.notify_all();
        wake_.wait(guard, [&] { return closing_ || !queue_.empty(); });
        continue;
      }

      Change& change = queue_.front();
      const int attempt = ++attempts_;
      guard.unlock();
      std::string error = change.text ? replace(change.path, *change.text) : erase(change.path);
      if (!error.empty() && !std::exchange(change.reported, true))
        logError("{0} cannot be written: {1}", change.path, error);
      guard.lock();
      Change done = std::move(queue_.front());
      queue_.pop_front();
      if (error.empty()) {
        refused_ = 0;
        touched_.insert(std::filesystem::path(done.path).parent_path());
        continue;
      }

      // A full disk may find room again. Until then the change waits behind the others, unless a newer one follows.
      bool newer = std::any_of(queue_.begin(), queue_.end(), [&](const Change& c) { return c.path == done.path; });
      if (!newer) queue_.push_back(std::move(done));
      if (attempt >= firstCounted_) ++refused_;
      if (refused_ < queue_.size()) continue;
      refused_ = 0;
      ++refusals_;
      settled_.notify_all();
      wake_.wait_for(guard, std::chrono::seconds(5), [&] { return closing_ || hurry_; });
    }
  }

  // Renames reach the disk in their order by themselves; this makes them last.
  void syncFolders(std::unique_lock<std::mutex>& guard) {
    while (!touched_.empty() && queue_.empty()) {
      std::string folder = *touched_.begin();
      guard.unlock();
      syncFolder(folder);
      guard.lock();
      touched_.erase(folder);
    }
  }

  std::mutex lock_;
  std::condition_variable wake_, settled_;
  std::deque<Change> queue_;
  std::set<std::string> touched_;  // folders with renames that may not last yet
  std::thread thread_;
  int attempts_ = 0, firstCounted_ = 0;
  size_t refused_ = 0;  // changes in a row
  int refusals_ = 0;    // rounds in which the disk took nothing
  bool hurry_ = false, closing_ = false;
};

Disk& disk() {
  static Disk* only = new Disk;
  return *only;
}

std::string& root() {
  static std::string folder;
  return folder;
}
int opened = 0;

// The same content has the same name.
std::string asideName(std::string_view path, const std::string& text) {
  std::string name = std::string(path) + "." + toText(std::hash<std::string>()(text), "x16");
  std::replace(name.begin(), name.end(), '/', '-');
  return "aside/" + name;
}

bool validPath(std::string_view path) {
  auto parts = split(path, '/');
  return std::all_of(parts.begin(), parts.end(), Files::validName);
}

const int service = App::service([] { Files::open(App::options().data); }, [] { Files::close(); }, -100);

}  // namespace

const std::string& Files::folder() { return root(); }
int Files::openings() { return opened; }

void Files::open(std::string folder) {
  close();
  root() = std::move(folder);
  if (!root().empty() && root().back() != '/') root() += '/';
  ++opened;
}

void Files::close() { disk().close(); }

bool Files::validName(std::string_view name) {
  // Room is left for what is added to the name.
  return !name.empty() && name.size() <= 200 && name != "." && name.find("..") == name.npos &&
         name.find_first_of(std::string_view("/\\\0", 3)) == name.npos;
}

std::optional<std::string> Files::read(std::string_view path) {
  return read(path, [](const std::string&) { return true; });
}

std::optional<std::string> Files::read(std::string_view path, const std::function<bool(const std::string&)>& sound) {
  if (!validPath(path)) return std::nullopt;
  std::string full = folder() + std::string(path);
  if (auto waiting = disk().waiting(full)) return *waiting && sound(**waiting) ? std::optional(**waiting) : std::nullopt;
  for (const std::string& version : {full, full + versionBefore}) {
    auto text = readWhole(version);
    if (text && sound(*text)) return text;
    if (!std::filesystem::is_regular_file(version)) continue;
    // Out of the way, or the next write would take it for the version before.
    std::string aside = folder() + asideName(path, text.value_or(""));
    std::error_code error;
    std::filesystem::create_directories(folder() + "aside", error);
    std::filesystem::rename(version, aside, error);
    logError("{0} is damaged; it is kept as {1} and the version before is read", version, aside);
  }
  return std::nullopt;
}

bool Files::exists(std::string_view path) {
  if (!validPath(path)) return false;
  std::string full = folder() + std::string(path);
  if (auto waiting = disk().waiting(full)) return *waiting != nullptr;
  return access(full.c_str(), F_OK) == 0 || access((full + versionBefore).c_str(), F_OK) == 0;
}

bool Files::write(std::string_view path, std::string text) {
  if (!validPath(path)) return false;
  disk().queue(folder() + std::string(path), std::make_shared<const std::string>(std::move(text)));
  return true;
}

bool Files::remove(std::string_view path) {
  if (!validPath(path)) return false;
  disk().queue(folder() + std::string(path), nullptr);
  return true;
}

void Files::keepAside(std::string_view path, std::string text) {
  std::string name = asideName(path, text);
  if (!exists(name)) write(name, std::move(text));
}

bool Files::flush() { return disk().flush(); }

}  // namespace engine
