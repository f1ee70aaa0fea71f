// Plays the game in tests and tools: no display, no sleeping, time moved by hand.
//
//   TEST(Mail, OpensFromTheHud) {
//     Driver game({.scene = "Main"});
//     game.tap("MainCanvas/邮件");            // by path or by the text it shows
//     game.run(0.5);                          // half a second in frames of 1/60 s
//     EXPECT_TRUE(game.find("MailCanvas"));
//     game.picture("mail.png");
//   }
//
// Every error line that was not expected fails the test, and so does an expected one that never came.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/reflect/enumeration.h"
#include "engine/world/object.h"

namespace engine {

struct DriverOptions {
  std::string scene;   // loaded at once; empty: an empty one
  std::string assets;  // another resource root; empty: the game's
  std::string data;    // the writable folder; empty: a fresh temporary one
  IntVec2 screen{1080, 1920};
  bool keepData = false;
};

// How a finger taps: within a frame; or as people do, who stay for 0.25 to 0.5 s and go 10 to 25 canvas units meanwhile.
ENUM(Hand, quick, slow, sliding, trembling)

class Driver {
 public:
  explicit Driver(const DriverOptions& options = {});
  ~Driver();
  Driver(const Driver&) = delete;

  void frame(double seconds = 1.0 / 60);
  void run(double seconds, double step = 1.0 / 60);
  // The application goes to the background and comes back after so many real seconds.
  void away(double seconds);
  // Frames until the condition holds; false when it does not within the time.
  bool until(const std::function<bool()>& condition, double seconds = 10);
  // The same while real time passes, for what waits on the network.
  bool untilReally(const std::function<bool()>& condition, double seconds = 20);

  // "a/b/c" below any root, or a bare name anywhere; active ones only.
  Ref<Object> find(std::string_view path) const;
  template <class T>
  Ref<T> find() const {
    return findInScene<T>();
  }
  // The same for what must be there: otherwise the test ends and names it.
  Object& at(std::string_view path) const;
  template <class T>
  T& at() const {
    const Ref<T> found = find<T>();
    if (!found) throwMissing(T::staticClass().name());
    return *found;
  }

  // Touches in screen pixels, origin bottom left. A tap is pressed and let go with a frame between.
  void press(Vec2 point, int finger = 0);
  void move(Vec2 point, int finger = 0);
  void release(int finger = 0);
  void tap(Vec2 point);
  void tapTwice(Vec2 point);
  bool tap(std::string_view pathOrText);  // false and a failed expectation when nothing there can be tapped
  bool tap(const Object& target);         // likewise when something lies above it
  Hand hand = Hand::quick;                // of all taps from now on
  void drag(Vec2 from, Vec2 to, double seconds = 0.2);
  void wheel(float notches);
  void key(std::string_view name);
  void type(std::string_view text);
  Vec2 place(const Object& object) const;  // the middle of a widget, the foot of a thing in the world, on the screen

  bool picture(const std::string& file);  // what the screen shows, as PNG

  // The log since the last call that cleared it.
  const std::vector<LogLine>& log() const { return log_; }
  bool logged(std::string_view part) const;
  void expectError(std::string_view part);  // error lines that hold this text are fine, and one must come
  void clearLog();                          // its error lines still count
  std::vector<LogLine> takeLog();           // for tools, which judge the lines themselves

  const std::string& dataFolder() const { return data_; }
  // Ends the game and starts it again on the same data, as a player would.
  void restart(std::string_view scene = {});
  // Lets it die without goodbye: what has not left in a batch is lost (docs/saves.md).
  // `undone` is played first, and leaves nothing on the disk either.
  void crashAndRestart(std::string_view scene = {}, const std::function<void()>& undone = {});

 private:
  struct ExpectedError {
    std::string part;
    bool came = false;
  };

  [[noreturn]] static void throwMissing(std::string_view what);
  void start(std::string_view scene);
  void stop();
  void linger(Vec2 point);

  DriverOptions options_;
  std::string data_;
  std::vector<LogLine> log_;
  std::vector<ExpectedError> expected_;
  int listener_ = 0;
  Random chance_{1};  // of the hand alone
};

}  // namespace engine
