#include "engine/draw/target.h"

#include "engine/draw/batch.h"
#include "engine/draw/card.h"
#include "engine/draw/triangles.h"
#include "engine/draw/window.h"
#include "engine/run/app.h"
#include "engine/run/time.h"

namespace engine {
namespace {

struct Painter {
  int order;
  std::function<void(Batch&)> paint;
};

struct State {
  std::vector<Painter> painters;
  // Batches keep their memory. A texture may be drawn while the screen's is being filled.
  std::vector<std::unique_ptr<Batch>> spare;
  std::vector<Target*> targets;
  int worldRests = 0;       // so many frames more, if the windows keep hiding it
  double nextInAHurry = 0;  // real seconds
};
State& state() {
  static State* all = new State;
  return *all;
}

class BorrowedBatch {
 public:
  explicit BorrowedBatch(IntVec2 size) {
    auto& spare = state().spare;
    if (spare.empty()) spare.push_back(std::make_unique<Batch>());
    batch_ = std::move(spare.back());
    spare.pop_back();
    batch_->begin(toVec2(size));
  }
  ~BorrowedBatch() { state().spare.push_back(std::move(batch_)); }
  Batch& operator*() { return *batch_; }

 private:
  std::unique_ptr<Batch> batch_;
};

constexpr Color black{0, 0, 0, 1};
constexpr int theWorld = 0, theWindows = 100;
// Frames. A world that is built behind a page fetches its pictures meanwhile, not all at once when the page goes.
constexpr int longestRest = 9;
constexpr double betweenHurried = 0.1;  // real seconds

void paintOrders(Batch& batch, int from, int before) {
  for (const Painter& painter : state().painters)
    if (painter.order >= from && painter.order < before) painter.paint(batch);
}

// Answers whether they hide all that lies below.
bool paintWindows(Batch& batch) {
  const size_t before = Triangles::coversOf(batch);
  paintOrders(batch, theWindows, std::numeric_limits<int>::max());
  return Triangles::hideAll(batch, before);
}

[[maybe_unused]] const int drawn = App::atPhase(Phase::Draw, [] {
  if (!Window::seen() || !Card::open()) return;
  if (App::hurries() && Time::real() < state().nextInAHurry) return;
  state().nextInAHurry = Time::real() + betweenHurried;
  BorrowedBatch batch(Window::size());
  Screen::collect(*batch);
  Card::draw(*batch, {0, 0, -1, Window::size()}, black);
  Window::present();
});

}  // namespace

Target::Target(IntVec2 size) : size_(size) {
  picture_.size = toVec2(size);
  picture_.pivot = picture_.size * 0.5f;
  picture_.place_ = {-1, 0, {0, 0}, {1, 1}};
  [[maybe_unused]] static const int lost = Card::whenLost([] {
    for (Target* target : state().targets) target->drop();
  });
  state().targets.push_back(this);
}

Target::~Target() {
  std::erase(state().targets, this);
  drop();
}

void Target::drop() {
  if (frame_) Card::dropFrame({frame_, stencil_, picture_.place_.texture, size_});
  frame_ = 0;
  picture_.place_.texture = -1;
}

void Target::draw(const Color& background, const std::function<void(Batch&)>& paint) {
  if (!Card::open()) return;
  if (!frame_) {
    Card::Frame made = Card::makeFrame(size_);
    frame_ = made.frame;
    stencil_ = made.stencil;
    picture_.place_.texture = made.texture;
  }
  BorrowedBatch batch(size_);
  paint(*batch);
  Card::draw(*batch, {frame_, stencil_, picture_.place_.texture, size_}, background);
}

Bitmap Target::image() const {
  if (!frame_) return {size_, std::vector<uint32_t>(static_cast<size_t>(size_.x) * size_.y)};
  return {size_, Card::read({frame_, stencil_, picture_.place_.texture, size_})};
}

int Screen::paint(int order, std::function<void(Batch&)> paint) {
  auto& painters = state().painters;
  auto at =
      std::upper_bound(painters.begin(), painters.end(), order, [](int o, const Painter& p) { return o < p.order; });
  painters.insert(at, {order, std::move(paint)});
  return 0;
}

// A page that hid the world a frame ago most likely still does. If not, this one frame collects its windows twice.
void Screen::collect(Batch& batch) {
  paintOrders(batch, std::numeric_limits<int>::min(), theWorld);
  if (state().worldRests > 0) {
    --state().worldRests;
    if (paintWindows(batch)) return;
    batch.begin(batch.targetSize());
  }
  paintOrders(batch, theWorld, theWindows);
  Card::worldShown = Time::frame();
  state().worldRests = paintWindows(batch) && !App::hurries() ? longestRest : 0;
}

Bitmap Screen::image() {
  Target target(Window::size());
  target.draw(black, collect);
  return target.image();
}

}  // namespace engine
