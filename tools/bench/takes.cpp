/*
 * Measures what single frames cost in CPU time of the calling thread and in allocations, and boils
 * repeated plays down to one list of frames. A Takes object registers a benchmark; its body hands
 * a play to leastOfTakes, which starts this same program again for each take and reads the frames
 * back from a temporary file. The environment variable BENCH_TAKE tells such a child to play,
 * write and report nothing. The GL functions defined here stand in front of the driver's and add
 * their time to inDriver, which costOf takes off again.
 */
#include "takes.h"

#include <GLES3/gl3.h>
#include <dlfcn.h>
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "allocations.h"
#include "engine/base/device_clock.h"
#include "engine/base/random.h"
#include "engine/draw/batch.h"
#include "engine/draw/card.h"
#include "engine/draw/target.h"
#include "engine/draw/window.h"
#include "engine/run/app.h"
#include "engine/run/task.h"

using namespace engine;

namespace {

constexpr const char* takeFile = "BENCH_TAKE";  // set for a process that only plays

// Set by the registered lambda just before the benchmark body runs; leastOfTakes needs it to name
// the benchmark for the child process.
const char* running = "";

// Opened once, on the first call; -1 without WHO or when the file cannot be created, and the
// callers read that as a normal run.
int whoFile() {
  static const int file = std::getenv("WHO") ? creat(std::getenv("WHO"), 0644) : -1;
  return file;
}

Take playSeeded(const std::function<Take()>& play) {
  sharedRandom().reseed(1);
  setDeviceClock(Date::now().date().plusSeconds(36 * 3600));  // tomorrow at noon
  return play();
}

// Gives an empty Take when the child cannot be started or leaves no file; leastOfTakes treats that
// as a play that broke off.
Take playElsewhere(const std::string& name) {
  const std::string file = std::filesystem::temp_directory_path() / ("bench-take-" + std::to_string(getpid()));
  // Iterations(1) makes the library add "/iterations:1" to the name, so this filter picks one
  // benchmark and not others whose names merely begin alike.
  std::string program = "/proc/self/exe", filter = "--benchmark_filter=^" + name + "/iterations";
  char* arguments[] = {program.data(), filter.data(), nullptr};
  posix_spawn_file_actions_t quiet;
  posix_spawn_file_actions_init(&quiet);
  for (int stream : {STDOUT_FILENO, STDERR_FILENO})
    posix_spawn_file_actions_addopen(&quiet, stream, "/dev/null", O_WRONLY, 0);
  // The child inherits this through environ. It is unset again below, or this process would take
  // itself for a player in its next leastOfTakes.
  setenv(takeFile, file.c_str(), 1);
  pid_t child;
  if (posix_spawn(&child, program.c_str(), &quiet, nullptr, arguments, environ) == 0) waitpid(child, nullptr, 0);
  unsetenv(takeFile);
  posix_spawn_file_actions_destroy(&quiet);

  Take take;
  std::ifstream in(file);
  for (FrameCost frame; in >> frame.ms >> frame.allocations;) take.push_back(frame);
  std::filesystem::remove(file);
  return take;
}

void collectDrawing() {
  static Batch* batch = new Batch;
  Card::watchUnseen();
  batch->begin({static_cast<float>(Window::size().x), static_cast<float>(Window::size().y)});
  Screen::collect(*batch);
  batch->finish();
}

// Only grows. costOf subtracts it at both ends, so just the share of one frame drops out.
double inDriver = 0;

// RTLD_NEXT finds the definition after this program's own. The cast rebuilds the signature from
// the argument types, so callers must pass exactly the types the GL function declares.
template <class... Arguments>
void callDriver(const char* name, Arguments... arguments) {
  const double start = cpuMilliseconds();
  reinterpret_cast<void (*)(Arguments...)>(dlsym(RTLD_NEXT, name))(arguments...);
  inDriver += cpuMilliseconds() - start;
}

}  // namespace

// The engine finds these before the driver's own.
void glTexStorage3D(GLenum target, GLsizei levels, GLenum format, GLsizei width, GLsizei height, GLsizei depth) {
  callDriver("glTexStorage3D", target, levels, format, width, height, depth);
}
void glTexSubImage3D(GLenum target, GLint level, GLint x, GLint y, GLint z, GLsizei width, GLsizei height,
                     GLsizei depth, GLenum format, GLenum type, const void* pixels) {
  callDriver("glTexSubImage3D", target, level, x, y, z, width, height, depth, format, type, pixels);
}
void glDeleteTextures(GLsizei count, const GLuint* textures) { callDriver("glDeleteTextures", count, textures); }

Takes::Takes(const char* name, std::function<void(benchmark::State&)> run) {
  benchmark::RegisterBenchmark(name, [=](benchmark::State& state) { running = name, run(state); })
      ->Iterations(1)
      ->UseManualTime()
      ->Unit(benchmark::kMillisecond);
}

double cpuMilliseconds(clockid_t clock) {
  timespec time;
  clock_gettime(clock, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// Say the clock stands at 100 ms with 5 in the driver, and the work takes 10 ms, 4 of them in the
// driver: (110 - 9) - (100 - 5) = 6 ms.
FrameCost costOf(const std::function<void()>& work) {
  if (whoFile() >= 0) dprintf(whoFile(), "frame\n\n");
  // With SLOW set the callers are not traced, so that writing them does not add to the times
  // compared with the limit.
  traceAllocations(std::getenv("SLOW") ? -1 : whoFile());
  const size_t before = allocations();
  const double began = cpuMilliseconds(CLOCK_MONOTONIC), start = cpuMilliseconds() - inDriver;
  work();
  const FrameCost cost{cpuMilliseconds() - inDriver - start, allocations() - before};
  traceAllocations(-1);
  if (static const char* slow = std::getenv("SLOW"); slow && cost.ms > std::atof(slow))
    std::printf("slow %.6f,%.6f %.2f\n", began / 1000, cpuMilliseconds(CLOCK_MONOTONIC) / 1000, cost.ms);
  return cost;
}

// Background work is finished and the clock moved on before measuring starts, so neither counts
// towards the frame, and what was loading is there at the same frame in each take.
FrameCost frameCost(bool drawn) {
  finishBackgroundWork();
  advanceDeviceClock(1.0 / 60);
  return costOf([drawn] {
    App::frame(1.0 / 60);
    if (drawn) collectDrawing();
  });
}

Take leastOfTakes(benchmark::State& state, const std::function<Take()>& play) {
  if (const char* file = std::getenv(takeFile)) {
    std::ofstream out(file);
    for (const FrameCost& frame : playSeeded(play)) out << frame.ms << ' ' << frame.allocations << '\n';
    state.SkipWithError("played");
    return {};
  }
  Take least = whoFile() >= 0 ? playSeeded(play) : playElsewhere(running);
  const int takes = whoFile() >= 0 ? 1 : std::getenv("TAKES") ? std::atoi(std::getenv("TAKES")) : 5;
  // An empty take ends the loop. One of another length clears the result, since its frames could
  // not be paired with those before.
  for (int i = 1; i < takes && !least.empty(); ++i) {
    const Take next = playElsewhere(running);
    if (next.size() != least.size()) least.clear();
    for (size_t frame = 0; frame < least.size(); ++frame) {
      state.counters["frames that did not repeat"] += least[frame].allocations != next[frame].allocations;
      least[frame].ms = std::min(least[frame].ms, next[frame].ms);
    }
  }
  if (least.empty()) state.SkipWithError("the play broke off or went another way; WHO=/dev/null shows its log");
  return least;
}

void reportFrames(benchmark::State& state, const Take& frames) {
  if (frames.empty()) return;
  double all = 0, asking = 0, asked = 0;
  for (const FrameCost& frame : frames)
    all += frame.ms, asking += frame.allocations > 0, asked += static_cast<double>(frame.allocations);
  const auto count = static_cast<double>(frames.size());
  // The library wants seconds: 3600 frames of 7200 ms together give 0.002, shown as 2 ms.
  for (auto _ : state) state.SetIterationTime(all / count / 1000);
  state.counters["all, ms"] = all;
  state.counters["longest, ms"] = std::ranges::max(frames, {}, &FrameCost::ms).ms;
  state.counters["% that allocate"] = 100 * asking / count;
  state.counters["allocations a frame"] = asked / count;
}
