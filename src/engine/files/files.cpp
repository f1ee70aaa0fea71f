#include "engine/files/files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <charconv>
#include <condition_variable>
#include <cstring>
#include <filesystem>
#include <map>
#include <mutex>
#include <set>
#include <thread>

#include "engine/base/log.h"
#include "engine/run/app.h"
#include "engine/run/time.h"

namespace engine {

std::optional<std::string> readWhole(const std::string& path) {
  int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC | O_NONBLOCK);  // a pipe would wait for ever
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

constexpr const char *versionBefore = ".old", *unfinished = ".new", *journalName = "batch.journal";
constexpr const char* contentsName = "contents";
constexpr double longestHold = 1;  // seconds

std::string systemError() { return std::strerror(errno); }

// This and the other steps of writing answer what the system says, or nothing when they worked.
std::string writeWhole(const std::string& path, const std::string& text) {
  unlink(path.c_str());  // a link in a folder from somebody else would lead out of it
  int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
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
std::string replace(const std::string& path, const std::string& text, bool keepVersionBefore) {
  std::error_code ignored;
  std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
  std::string error = writeWhole(path + unfinished, text);
  if (!error.empty()) {
    unlink((path + unfinished).c_str());
    return error;
  }
  if (keepVersionBefore && rename(path.c_str(), (path + versionBefore).c_str()) != 0 && errno != ENOENT)
    return systemError();
  return rename((path + unfinished).c_str(), path.c_str()) == 0 ? "" : systemError();
}

std::string erase(const std::string& path) {
  // The version before goes first: alone it would pass for the newest.
  for (const std::string& name : {path + unfinished, path + versionBefore, path})
    if (unlink(name.c_str()) != 0 && errno != ENOENT) return systemError();
  return "";
}

bool validPath(std::string_view path) {
  auto parts = split(path, '/');
  return std::all_of(parts.begin(), parts.end(), Files::validName);
}

// Whether a folder on the way is a link, as only strangers put into a data folder.
bool leadsOut(const std::string& folder, std::string_view name) {
  std::error_code ignored;
  const size_t end = name.find_last_of('/');
  return end != name.npos && (std::filesystem::is_symlink(folder + std::string(name.substr(0, end)), ignored) ||
                              leadsOut(folder, name.substr(0, end)));
}

// Whether a file that could not be read is there, or may be.
bool mayExist(const std::string& path) {
  struct stat about;
  if (stat(path.c_str(), &about) == 0) return !S_ISDIR(about.st_mode);
  return errno != ENOENT && errno != ENOTDIR;
}

using Text = std::shared_ptr<const std::string>;  // none: the file is removed
using Batch = std::map<std::string, Text, std::less<>>;

void merge(Batch& into, Batch& newer) {
  newer.merge(into);
  into = std::exchange(newer, {});
}

// For each file its path, a zero, its length or -1, a zero and its text; at the end one more zero.
std::string journalOf(const Batch& batch) {
  std::string journal;
  for (const auto& [path, text] : batch) {
    journal.append(path).append(1, '\0').append(text ? std::to_string(text->size()) : "-1").append(1, '\0');
    if (text) journal += *text;
  }
  return journal.append(1, '\0');
}

std::optional<Batch> batchOf(std::string_view journal) {
  auto take = [&](size_t count, size_t skipped) {
    std::string_view part = journal.substr(0, count);
    journal.remove_prefix(std::min(part.size() + skipped, journal.size()));
    return part;
  };
  Batch batch;
  while (journal != std::string_view("\0", 1)) {
    const std::string_view path = take(journal.find('\0'), 1), number = take(journal.find('\0'), 1);
    int64_t length = -2;
    std::from_chars(number.data(), number.data() + number.size(), length);
    if (!validPath(path) || length < -1 || length >= std::ssize(journal)) return std::nullopt;
    batch[std::string(path)] = length < 0 ? nullptr : std::make_shared<const std::string>(take(length, 0));
  }
  return batch;
}

// The thread that writes. A batch stays visible to reads until the disk holds it.
class Disk {
 public:
  // With what the journal of an earlier run had left to do.
  void open(std::string folder, Batch unfinishedBatch) {
    folder_ = std::move(folder);
    refused_ = false;
    journalled_ = !unfinishedBatch.empty();
    queue(unfinishedBatch);
  }

  // Batches that pile up become one.
  void queue(Batch& batch) {
    if (batch.empty()) return;
    std::lock_guard guard(lock_);
    merge(next_, batch);
    if (!thread_.joinable()) thread_ = std::thread([this] { work(); });
    wake_.notify_one();
  }

  // Whether a change is waiting, and the text it leaves.
  std::optional<Text> waiting(std::string_view path) {
    std::lock_guard guard(lock_);
    for (const Batch* batch : {&next_, &writing_})
      if (auto found = batch->find(path); found != batch->end()) return found->second;
    return std::nullopt;
  }

  // Or only until no end of the process can lose anything: a journal is enough for that.
  bool settle(bool onlyUntilSafe = false) {
    std::unique_lock guard(lock_);
    const auto settled = [&] { return idle() || (onlyUntilSafe && safe_ && next_.empty()); };
    // An attempt that is under way may fail for a reason that has just gone.
    const int attempt = begun_ + 1;
    hurry_ = true;
    wake_.notify_one();
    settled_.wait(guard, [&] { return settled() || ended_ >= attempt; });
    hurry_ = false;
    return settled();
  }

  void close() {
    settle();
    {
      std::lock_guard guard(lock_);
      closing_ = true;
      wake_.notify_one();
    }
    if (thread_.joinable()) thread_.join();
    closing_ = false;
    next_.clear();
    writing_.clear();
  }

  bool refused() const { return refused_; }

 private:
  bool idle() const { return next_.empty() && writing_.empty(); }

  void work() {
    std::unique_lock guard(lock_);
    while (true) {
      if (refused_) wake_.wait_for(guard, std::chrono::seconds(5), [&] { return closing_ || hurry_; });
      wake_.wait(guard, [&] { return closing_ || !idle(); });
      if (closing_) return;
      merge(writing_, next_);
      ++begun_;
      hurry_ = safe_ = false;
      guard.unlock();
      const std::string error = write(writing_);
      if (!error.empty() && !refused_) logError("{0} cannot be written: {1}", folder_, error);
      guard.lock();
      refused_ = !error.empty();
      if (!refused_ && !journalled_) writing_.clear();
      ++ended_;
      settled_.notify_all();
    }
  }

  // Somebody waits for the next batch: it takes along what is left of this one.
  bool isOvertaken() {
    std::lock_guard guard(lock_);
    return journalled_ && hurry_ && !next_.empty();
  }

  // Once its journal has its name a batch counts: whoever starts next finishes it. One file alone needs none.
  std::string write(const Batch& batch) {
    const std::string journal = folder_ + journalName;
    const bool again = journalled_;
    if (again || batch.size() > 1) {
      if (std::string error = replace(journal, journalOf(batch), false); !error.empty()) return error;
      journalled_ = true;
      syncFolder(folder_);
      std::lock_guard guard(lock_);
      safe_ = true;
      settled_.notify_all();
    }
    std::set<std::string> folders;
    for (const auto& [name, text] : batch) {
      if (isOvertaken()) return "";
      if (leadsOut(folder_, name)) return name + ": a link leads out of the folder";
      const std::string path = folder_ + name;
      folders.insert(std::filesystem::path(path).parent_path());
      if (again && text && readWhole(path) == *text) continue;  // or it would become its own version before
      if (std::string error = text ? replace(path, *text, true) : erase(path); !error.empty())
        return name + ": " + error;
    }
    for (const std::string& folder : folders) syncFolder(folder);
    if (journalled_ && unlink(journal.c_str()) != 0) return systemError();
    journalled_ = false;
    return "";
  }

  std::mutex lock_;
  std::condition_variable wake_, settled_;
  std::string folder_;
  Batch next_, writing_;
  std::thread thread_;
  int begun_ = 0, ended_ = 0;  // attempts
  std::atomic<bool> refused_ = false;
  bool journalled_ = false, safe_ = false, hurry_ = false, closing_ = false;
};

struct State {
  std::string folder;
  int openings = 0;
  Disk disk;
  Batch gathered;
  bool asked = false;
  std::optional<double> heldSince;
  bool lost = false, unreadable = false;
  std::set<std::string, std::less<>> contents;  // the names that the folder should hold
  bool contentsChanged = false;
  int claim = -1;  // the folder, open and locked

  std::optional<Text> waiting(std::string_view path) {
    auto found = gathered.find(path);
    return found != gathered.end() ? found->second : disk.waiting(path);
  }
  // So that the next start notices a file that has gone.
  void noteContents() {
    for (const auto& [path, text] : gathered)
      if (Files::validName(path)) contentsChanged |= text ? contents.insert(path).second : contents.erase(path) > 0;
    if (!std::exchange(contentsChanged, false)) return;
    std::string list;
    for (const std::string& name : contents) list += name + '\n';
    gathered[contentsName] = std::make_shared<const std::string>(std::move(list));
  }
  void handOver() {
    noteContents();
    if (!unreadable) disk.queue(gathered);
    asked = false;
    heldSince.reset();
  }
};
State& state() {
  static State* all = new State;
  return *all;
}

// The same content has the same name.
std::string asideName(std::string_view path, const std::string& text) {
  std::string name = std::string(path) + "." + toText(std::hash<std::string>()(text), "x16");
  std::replace(name.begin(), name.end(), '/', '-');
  return "aside/" + name;
}

// Out of the way, or the next write would take it for the version before. Never over another file.
void moveAside(const std::string& version, std::string_view path, const std::string& text) {
  const std::string name = asideName(path, text);
  std::string aside = state().folder + name;
  for (int number = 2; access(aside.c_str(), F_OK) == 0; ++number)
    aside = format("{0}{1}-{2}", state().folder, name, number);
  std::error_code error;
  if (leadsOut(state().folder, name)) error = std::make_error_code(std::errc::not_a_directory);
  if (!error) std::filesystem::create_directories(state().folder + "aside", error);
  if (!error) std::filesystem::rename(version, aside, error);
  if (!error) return logError("{0} is damaged; it is kept as {1} and the version before is read", version, aside);
  logError("{0} is damaged and cannot be moved aside: {1}", version, error.message());
  state().unreadable = true;
}

// None when there is no such file, or when it cannot be read: then nothing is written any more.
std::optional<std::string> readVersion(const std::string& version) {
  auto text = readWhole(version);
  if (text || !mayExist(version)) return text;
  logError("{0} cannot be read; nothing is saved from now on", version);
  state().unreadable = true;
  return std::nullopt;
}

Batch unfinishedBatch() {
  const std::string path = state().folder + journalName;
  const auto journal = state().folder.empty() ? std::nullopt : readVersion(path);
  if (!journal) return {};
  if (auto batch = batchOf(*journal)) return std::move(*batch);
  moveAside(path, journalName, *journal);
  state().lost = true;
  return {};
}

void checkContents() {
  State& s = state();
  s.contents.clear();
  const std::string list = s.folder.empty() ? "" : Files::read(contentsName).value_or("");
  for (std::string_view name : split(list, '\n')) {
    if (!Files::validName(name)) continue;
    if (Files::exists(name)) {
      s.contents.emplace(name);
    } else {
      logWarning("{0} has gone", name);
      s.lost = s.contentsChanged = true;
    }
  }
}

bool lock(int file, int how) { return flock(file, how | LOCK_NB) == 0 || errno != EWOULDBLOCK; }

// The window has gone by then, but a slow disk takes seconds: whoever starts the game again meanwhile is to wait.
void closeAtTheEnd() {
  if (state().claim >= 0) lock(state().claim, LOCK_SH);
  Files::close();
}

[[maybe_unused]] const int service = App::service([] { Files::open(App::options().data); }, closeAtTheEnd, -100);

}  // namespace

Event<bool()> Files::holdsBack;
Event<void()> Files::beforeBatch;

const std::string& Files::folder() { return state().folder; }
int Files::openings() { return state().openings; }

void Files::open(std::string folder) {
  close();
  State& s = state();
  s.folder = std::move(folder);
  if (!s.folder.empty() && s.folder.back() != '/') s.folder += '/';
  ++s.openings;
  s.lost = s.unreadable = false;
  s.disk.open(s.folder, unfinishedBatch());
  checkContents();
}

void Files::close() {
  state().handOver();
  state().disk.close();
  state().gathered.clear();
}

bool Files::claim(const std::string& folder) {
  std::error_code ignored;
  std::filesystem::create_directories(folder, ignored);
  const int held = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (held < 0) return true;  // a folder that cannot be opened or locked at all is another kind of trouble
  constexpr int mostTries = 200;  // 10 s: nothing shows yet that the game has been started
  for (int tries = 0; !lock(held, LOCK_EX); ++tries) {
    if (tries == mostTries || !lock(held, LOCK_SH)) {
      ::close(held);
      return false;
    }
    lock(held, LOCK_UN);  // its game only saves any more
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
  }
  state().claim = held;
  return true;
}

DiskTrouble Files::trouble() {
  if (state().unreadable) return DiskTrouble::Unreadable;
  if (state().disk.refused()) return DiskTrouble::Refused;
  return state().lost ? DiskTrouble::Lost : DiskTrouble::None;
}

void Files::stopWriting() { state().unreadable = true; }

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
  if (auto waiting = state().waiting(path))
    return *waiting && sound(**waiting) ? std::optional(**waiting) : std::nullopt;
  bool damaged = false;
  for (const std::string& version : {full, full + versionBefore}) {
    auto text = readVersion(version);
    if (!text) continue;
    if (sound(*text)) return text;
    moveAside(version, path, *text);
    damaged = true;
  }
  state().lost |= damaged;
  return std::nullopt;
}

bool Files::exists(std::string_view path) {
  if (!validPath(path)) return false;
  std::string full = folder() + std::string(path);
  if (auto waiting = state().waiting(path)) return *waiting != nullptr;
  return access(full.c_str(), F_OK) == 0 || access((full + versionBefore).c_str(), F_OK) == 0;
}

bool Files::write(std::string_view path, std::string text) {
  return write(path, std::make_shared<const std::string>(std::move(text)));
}

bool Files::write(std::string_view path, Text text) {
  if (!validPath(path)) return false;
  state().gathered[std::string(path)] = std::move(text);
  return true;
}

bool Files::heldByDisk(std::string_view path) { return state().disk.waiting(path).has_value(); }

bool Files::remove(std::string_view path) { return write(path, Text()); }

void Files::keepAside(std::string_view path, std::string text) {
  state().lost = true;
  std::string name = asideName(path, text);
  if (!exists(name)) write(name, std::move(text));
}

void Files::askForBatch() { state().asked = true; }

void Files::endOfFrame() {
  State& s = state();
  if (holdsBack()) {
    if (!s.heldSince) s.heldSince = Time::unscaled();
    if (Time::unscaled() - *s.heldSince >= longestHold) commit();
  } else if (s.asked || (!s.gathered.empty() && !s.unreadable)) {
    commit();
  }
}

void Files::commit() {
  beforeBatch();
  state().handOver();
}

bool Files::settle() { return state().disk.settle() && !state().unreadable; }

bool Files::flush() {
  commit();
  return settle();
}

bool Files::secure() {
  commit();
  return state().disk.settle(true) && !state().unreadable;
}

}  // namespace engine
