/*
 * Checks how figures are animated. The first group gives a SkeletonAnimator a figure with three
 * bare animations and lets records of callbacks write down what they hear; Taken hands out that
 * text and empties it. Since events are looked at once a frame, the number and length of the
 * frames decide what a test sees. The second group clones a real body, whose HumanAnimator manages
 * a front and a back figure.
 */
#include "engine/assets/resources.h"
#include "engine/figures/figure_data.h"
#include "engine/run/time.h"
#include "engine/testing/driver.h"
#include "world/units/body_animator.h"

namespace {

class SkeletonAnimators : public testing::Test {
 protected:
  void SetUp() override {
    // act and idle last one second, so seconds and shares of a round are the same number in the
    // tests. still has no length at all.
    data_.read(
        R"({"bones":[{"name":"root"}], "animations":{"act":{"length":1}, "idle":{"length":1}, "still":{"length":0}}})",
        {});
    animator_ = Make("unit");
  }
  SkeletonAnimator* Make(std::string_view name) {
    Object* object = Object::create(name);
    object->add<Figure>()->setData(&data_);
    return object->add<SkeletonAnimator>();
  }
  std::shared_ptr<AnimEventData> Record(const std::string& name) {
    auto record = std::make_shared<AnimEventData>();
    record->start = {unowned, [=, this] { calls_ += name + " starts, "; }};
    record->complete = {unowned, [=, this](int loops) { calls_ += name + " completes " + toText(loops) + ", "; }};
    record->interrupt = {unowned, [=, this] { calls_ += name + " breaks off, "; }};
    // The later share comes first in the list, yet 0.3 is expected to fire before 0.35.
    for (float share : {0.35f, 0.3f})
      record->rateUpdateActions.push_back(
          {share, {unowned, [=, this] { calls_ += name + " at " + toText(share) + ", "; }}});
    return record;
  }
  std::string Taken() { return std::exchange(calls_, ""); }

  Driver game_;
  FigureData data_;
  Ref<SkeletonAnimator> animator_;
  std::string calls_;
};

TEST_F(SkeletonAnimators, OneShotRecordsBeginAFrameLateAndFireOneThresholdAFrame) {
  // After the four single frames the figure stands at 0.1, 0.45, 0.55 and 1.05, but the animator
  // looks at it before it moves. In the third frame it sees 0.45, where both shares are due, and
  // fires 0.3 alone; 0.35 has to wait for the fourth.
  animator_->PlayAnim("act", false, {.tempEventData = Record("blow")});
  EXPECT_EQ(Taken(), "");
  game_.frame(0.1);
  EXPECT_EQ(Taken(), "blow starts, ");
  game_.frame(0.35);
  EXPECT_EQ(Taken(), "") << "it sees the figure as the last frame left it";
  game_.frame(0.1);
  EXPECT_EQ(Taken(), "blow at 0.3, ");
  game_.frame(0.5);
  EXPECT_EQ(Taken(), "blow at 0.35, ");
  game_.run(2, 0.5);
  EXPECT_EQ(Taken(), "blow completes 1, ") << "and is gone after its only round";
}

TEST_F(SkeletonAnimators, TheNextPlayBreaksOffWhatHasNotCompleted) {
  animator_->PlayAnim("act", true, {.tempEventData = Record("first")});
  // Replaces the first record before a frame has started it, so no interrupt is owed.
  animator_->PlayAnim("act", true, {.tempEventData = Record("second")});
  game_.frame(0.1);
  EXPECT_EQ(Taken(), "second starts, ") << "one that still waited hears nothing";
  animator_->PlayAnim("idle", true);
  EXPECT_EQ(Taken(), "second breaks off, ");
  game_.run(3, 0.5);
  EXPECT_EQ(Taken(), "");
}

TEST_F(SkeletonAnimators, ARecordMayClearAllEventsWhileItBreaksOff) {
  auto record = Record("blow");
  // The callback holds a weak pointer, since with a shared one the record would own itself and
  // never be freed.
  record->interrupt = {unowned, [this, watched = std::weak_ptr(record)] {
                         const auto still = watched;  // what the callback holds may die with the record
                         animator_->ClearEvents();
                         calls_ += still.expired() ? "gone" : "breaks off";
                       }};
  // Moving the record away leaves no owner in the test, so expired() tells whether ClearEvents
  // destroyed it during its own callback.
  animator_->PlayAnim("act", false, {.tempEventData = std::move(record)});
  game_.frame();
  animator_->PlayAnim("idle", true);
  EXPECT_EQ(Taken(), "blow starts, breaks off");
}

TEST_F(SkeletonAnimators, AnimationsWithoutLengthAreOneRound) {
  // Starts below zero, so the 0 at the end proves that update ran and that the missing length did
  // not lead to NaN.
  float fraction = -1;
  auto record = Record("pose");
  record->update = {unowned, [&](float, float now) { fraction = now; }};
  animator_->PlayAnim("still", true, {.tempEventData = record});
  game_.run(0.5, 0.1);
  EXPECT_EQ(Taken(), "pose starts, pose completes 1, ");
  EXPECT_EQ(fraction, 0);
}

TEST_F(SkeletonAnimators, HurriesWhenItIsPlayedAgainSooner) {
  struct {
    // An interval of 0.5 s makes the one-second act run at 1 / 0.5 * 1.1 = 2.2, so it ends after
    // about 0.45 s, before its next play. At 1.1 s the same sum gives 1, while 0, -1 and once
    // leave the time scale as it is.
    float timeScale, interval, speed;
  } cases[] = {{1, 0.5f, 2.2f}, {1, AnimPlay::once, 1}, {2, AnimPlay::once, 2}, {1, 0, 1}, {1, -1, 1}, {1, 1.1f, 1}};
  for (auto c : cases) {
    float lifeTime = 0;
    ASSERT_TRUE(animator_->PlayAnim("act", false, {.timeScale = c.timeScale, .playInterval = c.interval}, &lifeTime));
    EXPECT_FLOAT_EQ(animator_->GetAnimSpeed(), c.speed) << c.interval;
    EXPECT_FLOAT_EQ(lifeTime, 1 / c.speed) << c.interval;
  }
}

TEST_F(SkeletonAnimators, RefusesReplaysAndUnknownAnimations) {
  animator_->PlayAnim("idle", true);
  game_.frame();
  EXPECT_FALSE(animator_->PlayAnim("idle", true, {.isTheSameRePlay = false}));
  // A refused replay is no error: nothing is logged, though currentTrack is empty afterwards.
  EXPECT_FALSE(animator_->currentTrack());
  EXPECT_TRUE(game_.log().empty());
  game_.expectError("unit sing : ");
  float lifeTime = 1;
  EXPECT_FALSE(animator_->PlayAnim("sing", true, {}, &lifeTime));
  EXPECT_EQ(lifeTime, 0);
}

TEST_F(SkeletonAnimators, ATintedCopyMirrorsTheFigureAndGoes) {
  animator_->PlayAnim("idle", true);
  game_.frame(0.25);
  animator_->skeletonAnim()->mirrored = true;
  runRoutine(&animator_->object(), animator_->StartEffect({.color = {1, 0, 0, 1},
                                                           .duration = 0.5f,
                                                           .animName = "idle",
                                                           .trackTime = animator_->skeletonAnim()->current()->time(),
                                                           .worldPosition = {3, 4}}));
  const Object* object = animator_->object().child(0);
  ASSERT_TRUE(object);
  const Ref<Figure> copy = object->get<Figure>();
  EXPECT_TRUE(object->activeInTree());
  EXPECT_EQ(object->position().xy(), (Vec2{3, 4}));
  EXPECT_TRUE(copy->mirrored);
  EXPECT_EQ(copy->dark, (Color{1, 0, 0, 1}));
  EXPECT_EQ(copy->order, animator_->skeletonAnim()->order - 1);
  // The copy takes its time from trackTime, so it begins in the pose the figure is in, 0.25 s into
  // idle.
  EXPECT_DOUBLE_EQ(copy->current()->time(), 0.25);
  animator_->PlayAnim("act", true);
  EXPECT_EQ(copy->current()->name(), "act");
  game_.run(0.3);
  EXPECT_GT(object->scale().x, 1.1f);
  // Together 0.8 s, beyond the duration of 0.5 s. The copy is then switched off but not destroyed,
  // so object can still be read.
  game_.run(0.5);
  EXPECT_FALSE(object->active());
  EXPECT_FLOAT_EQ(animator_->object().scale().x, 1);
}

class BodyAnimators : public testing::Test {
 protected:
  BodyAnimators() : animator_(Resources::loadTemplate("Prefabs/Body/womanBody")->clone()->get<HumanAnimator>()) {}
  // Has to stand before animator_: members are built in this order, and the constructor clones the
  // body, for which the game must already run.
  Driver game_;
  Ref<HumanAnimator> animator_;
};

TEST_F(BodyAnimators, ShowsItsBackWhenItWalksUp) {
  animator_->OnMoveDown(false);
  game_.frame(0.2);
  // Turns round in mid-walk: the back has to take over the walk that began on the front.
  animator_->SetFaceDown(false);
  EXPECT_FALSE(animator_->faceAnim->object().active());
  EXPECT_TRUE(animator_->backAnim->object().active());
  const Figure* back = animator_->GetCurrentSkeletonAnimation();
  EXPECT_EQ(back, animator_->backAnim->skeletonAnim());
  ASSERT_TRUE(back->current());
  EXPECT_EQ(back->current()->name(), "walk");
  animator_->SetFlipX(true);
  EXPECT_TRUE(back->mirrored);

  animator_->PlayAnim("hecha", true);
  animator_->OnMoveHold({}, true);
  EXPECT_EQ(back->current()->name(), "yujian") << "who moves does not drink tea";
}

TEST_F(BodyAnimators, WalksAsFastAsTheGroundPasses) {
  const std::pair<float, float> cases[] = {{0.4f, 1.047f}, {0.01f, 0.5f}, {3, 2}};  // units a second, speed of the legs
  for (auto [ground, speed] : cases) {
    animator_->OnMoveDown(false);
    // The speed of the legs comes from how far the object really moved in one physics step, as the
    // direction given to OnMoveHold is the same in each row. The outer rows show the bounds: 0.01
    // units a second still gives 0.5, and 3 gives no more than 2.
    animator_->object().setPosition(animator_->object().position() + Vec3(ground * Time::physicsStep, 0));
    animator_->OnMoveHold({1, 0, 0}, false);
    EXPECT_NEAR(animator_->faceAnim->GetAnimSpeed(), speed, 0.001f) << ground;
  }
  animator_->OnMoveUp();
  EXPECT_EQ(animator_->faceAnim->GetAnimSpeed(), 1);
}

TEST_F(BodyAnimators, FlashesOneColourAtATime) {
  const Color red{1, 0, 0, 1}, blue{0, 0, 1, 1}, none{0, 0, 0, 0};
  const Figure& figure = *animator_->faceAnim->skeletonAnim();
  animator_->ChangeColor(red, false);
  game_.frame(0.05);
  // While red is showing, a second colour given this way is turned away. With the arguments used
  // further down it takes over at once, and goes to dark instead of color.
  animator_->ChangeColor(blue, false);
  EXPECT_EQ(figure.color, red);
  game_.run(0.1);
  EXPECT_EQ(figure.color, Color());

  animator_->ChangeColor(red, false);
  animator_->ChangeColor(blue, true, 10, false);
  EXPECT_EQ(figure.color, Color());
  EXPECT_EQ(figure.dark, blue);
  game_.run(1);
  EXPECT_EQ(figure.dark, blue);
  animator_->object().setActive(false);
  EXPECT_EQ(figure.dark, none) << "whoever is hidden in between does not come back coloured";
}

TEST_F(BodyAnimators, WearsItsAppearanceOnBothSidesAndGoesOnWithItsWork) {
  animator_->PlayAnim("jianzhu/kanfa", true);
  game_.frame(0.3);
  // The Ref empties when the entry is replaced, so it shows later that changing the skin did not
  // start the work again.
  const Ref<FigureEntry> work = animator_->faceAnim->skeletonAnim()->current();
  const auto skin =
      SkinData::FromJson("Woman;meim/mm_1_1_meim_5|toufa/mm_1_1_toufa_6|yanj/mm_1_1_yanj_3|yifu/mm_1_1_yifu_1;|||;");
  const Figure &front = *animator_->faceAnim->skeletonAnim(), &back = *animator_->backAnim->skeletonAnim();
  const Area frontBefore = front.bounds(), backBefore = back.bounds();
  animator_->ChangeSkin(*skin);
  EXPECT_NE(front.bounds(), frontBefore) << "other hair, another outline";
  EXPECT_NE(back.bounds(), backBefore);
  EXPECT_TRUE(work);
  EXPECT_EQ(animator_->backAnim->skeletonAnim()->data()->assetName(), "woman_back");
}

}  // namespace
