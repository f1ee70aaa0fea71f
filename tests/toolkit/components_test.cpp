/*
 * Checks the toolkit's meshes, rays, navigation, animation, particles, sound and widgets by their
 * visible results. Apart from the mesh shape test, each test starts a Driver first, then places
 * objects or uses the ToolkitGallery scene. Game time moves only when the test asks: frame takes a
 * single step, while run covers a stretch of many. Callbacks write into local counters or strings,
 * so the order of events can be compared afterwards. Many durations end between two expected
 * events, so that small rounding of time does not change a result.
 */
#include "devtools/gallery/toolkit_gallery.h"
#include "engine/assets/resources.h"
#include "engine/camera/camera.h"
#include "engine/draw/sprite.h"
#include "engine/draw/target.h"
#include "engine/particles/particles.h"
#include "engine/sound/audio_source.h"
#include "engine/testing/driver.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "toolkit/animation/animation_tools.h"
#include "toolkit/animation/frame_anim.h"
#include "toolkit/animation/object_parts.h"
#include "toolkit/animation/sprite_particle.h"
#include "toolkit/files/captures.h"
#include "toolkit/meshes/builtin_mesh.h"
#include "toolkit/meshes/rays.h"
#include "toolkit/meshes/runtime_nav_mesh.h"
#include "toolkit/widgets/sliced_images.h"
#include "toolkit/widgets/widget_parts.h"

namespace {

template <class T>
T* Place(Vec3 at = {}) {
  Object* object = Object::create("thing");
  // The position is set before the component is added, so the component never exists at the origin
  // when another place was asked for.
  object->setPosition(at);
  return object->add<T>();
}

testing::AssertionResult Near(Vec3 a, Vec3 b, float within = 0.001f) {
  return (a - b).length() <= within ? testing::AssertionSuccess() : testing::AssertionFailure() << toText(a);
}

// Frames count from 0 here but from 1 in the resource names, so Crane(0) loads the picture ending
// in 1.
const Picture* Crane(int frame) { return Resources::load<Picture>(format("windows/飞鹤_{0}", frame + 1)); }

// Gives a playing time of 0.1 s per frame: four pictures at speed 10, so a full loop takes 0.4 s.
// The tests below derive their times from this. Playing is left to the caller.
SpriteFrameAnim* CraneAnim(FrameRunningType type) {
  auto* anim = Place<SpriteFrameAnim>();
  anim->SetTargetSpriteRender(anim->object().add<Sprite>());
  anim->Init(type, {Crane(0), Crane(1), Crane(2), Crane(3)});
  anim->SetSpeed(10);
  return anim;
}

}  // namespace

TEST(BuiltinMesh, ShapesHaveTheirPoints) {
  using namespace BuiltinMesh;
  EXPECT_EQ(cyliderMesh().triangles.size(), 282u);
  EXPECT_EQ(uvHalfCircleMesh().triangles.size(), 69u);
  EXPECT_EQ(angle60CircleConvexHull().triangles.size(), 96u);
  EXPECT_TRUE(Near(cyliderMesh().vertices[1], {-0.4955f, 0, -0.0666f}));
  EXPECT_TRUE(Near(angle60CircleMesh().vertices[3], {0.4986f, 0, -0.0374f}));
  EXPECT_TRUE(Near(horizontalQuad().normals[0], {0, 1, 0}));
  EXPECT_EQ(verticalQuad().tangents[0], (Vec4{1, 0, 0, -1}));
  const auto usual = twoSideBoxChamferMesh(0.1f);
  // Widths as close as 0.1 and 0.11 must share one result, while 0.3 gives a mesh of its own.
  EXPECT_EQ(twoSideBoxChamferMesh(0.11f), usual);
  EXPECT_TRUE(Near(twoSideBoxChamferMesh(0.3f)->vertices[5], {-0.5f, 1, 0.3f}));

  // A length of 2.25 makes two whole quads and a third of quarter width. Vertices 8 to 11 belong
  // to the third, centred at x = 2, so its right edge lies at 2 + 0.5 * 0.25 = 2.125 and its uv
  // ends at 0.25. The last index, 10, shows that indices are shifted by 8 for that copy.
  const Mesh row = MeshTools::MeshXRepeat(verticalQuad(), {1, 0}, 2.25f, {0, 1});
  EXPECT_TRUE(Near(row.vertices.at(9), {2.125f, -0.5f}));
  EXPECT_EQ(row.uv.at(9).x, 0.25f);
  EXPECT_EQ(row.triangles.back(), 10);
}

TEST(Rays, KeepTheNearestThreeOfTheirLayers) {
  Driver game;
  // The boxes are placed out of order on purpose: the ray crosses all four, but only the nearest
  // three may be kept, sorted by distance. The third is the box at 6, entered at 5.5. Each object
  // also gets a 3D collider for the second half of the test.
  for (float x : {8, 2, 6, 4}) Place<Box>({x, 0})->object().add<BoxCollider>();
  Place<Circle>({0, 3})->object().layer = "Body";
  ASSERT_EQ(KroRay2D::Raycast({}, {10, 0}), 3);
  EXPECT_TRUE(Near(KroRay2D::hitout[2].point, {5.5f, 0}));
  ASSERT_EQ(KroRay2D::Raycast({}, {0, 5}, Layers::mask("Body")), 1);
  EXPECT_TRUE(Near(KroRay2D::hitout[0].point, {0, 2.5f}));
  EXPECT_EQ(KroRay2D::Raycast({}, {0, 5}, 1), 0);

  // The second argument is an end point, not a direction: a ray reaching 5 units on from x = 2
  // would also meet the box at 6. The box at 2 is not counted because the ray starts inside it,
  // which leaves the box at 4.
  ASSERT_EQ(KroRay3D::Raycast({2, 0}, {5, 0}), 1);
  EXPECT_TRUE(Near(KroRay3D::hitout[0].normal, {-1, 0}));
  auto* probe = Place<BoxCollider>({2.9f, 0, 0.9f});
  probe->trigger = true;
  // The probe spans x 2.4 to 3.4 and z 0.4 to 1.4, so it overlaps a corner of the box at 2 by 0.1
  // each way. The second result is the probe itself, which counts as long as triggers are not
  // ignored.
  EXPECT_EQ(KroRay3D::OverlapBoxWithColllider(*probe, allLayers).size(), 2u);
  // Turns the box at 4, the one the ray hit. Its corner now reaches x = 3.29, but at the depth of
  // the probe the box itself is further away.
  KroRay3D::hitout[0].collider->object().setLocalRotation({0, 45, 0});
  EXPECT_EQ(KroRay3D::OverlapBoxWithColllider(*probe, allLayers, Triggers::ignore).size(),
            1u);  // only its bounds reach
}

TEST(HighSpeedProjectile, StopsAtAThinWall) {
  Driver game;
  Place<BoxCollider>({2, 0})->size = {0.1f, 5, 5};
  auto* shot = Place<HighSpeedProjectile>();
  int hits = 0;
  shot->onTrigger = {unowned, [&](HighSpeedProjectile&, const RayHit3D&) { ++hits; }};
  // One step at the origin gives the projectile a starting point. The jump to x = 5 then passes
  // the whole wall within a single step, and only a check along the path can find its near face at
  // 2 - 0.05 = 1.95.
  game.frame(0.02);
  shot->object().setPosition({5, 0});
  game.frame(0.025);
  EXPECT_TRUE(Near(shot->object().position(), {1.95f, 0}));
  EXPECT_GE(hits, 1);  // each later step finds the wall again
}

TEST(RuntimeNavMesh, KeepsOffEdgesAndKnowsItsAreas) {
  using namespace RuntimeNavMesh;
  Driver game;
  auto* floor = Place<BoxCollider>({0, -0.5f});
  floor->size = {10, 1, 10};
  auto* rug = Place<Sprite>({20, 0});
  rug->picture = Crane(0);
  rug->object().setLocalRotation({90, 0, 0});
  rug->object().setLocalScale({10, 10, 1});
  // The floor gets area 20 and the rug keeps the default area 0, so the masks 1 << 20 and 1 below
  // select one or the other. The rug is turned by 90 degrees to lie flat.
  BuildNavMesh({BoxColliderToNavMeshBuildSource(*floor, 20), SpriteToNavMeshBuildSource(*rug)},
               {{-50, -5, -50}, {50, 5, 50}}, 0, 0.5f);
  // The build continues after the call returns, so even a point in the middle of the floor is not
  // found yet.
  EXPECT_FALSE(NavmeshContainPoint({}, 1, -1));
  ASSERT_TRUE(game.untilReally([] { return !navMeshData().building(); }));
  // The floor ends at x = 5 and the mesh stays 0.5 inside that edge, hence 4.5.
  EXPECT_TRUE(Near(GetNearestPointOnNavMesh({6, 0}, 3, -1), {4.5f, 0}, 0.25f));
  EXPECT_TRUE(NavmeshContainPoint({}, 0.3f, 1 << 20));
  EXPECT_FALSE(NavmeshContainPoint({}, 0.3f, 1));
  EXPECT_TRUE(NavmeshContainPoint({20, 0}, 0.3f, 1));
  EXPECT_NEAR(GetRandomPointOnNavMesh({0, 0.5f}, 100, 1 << 20).y, 0.25, 0.26);
  // With no mesh within the search distance, the point asked for comes back unchanged.
  EXPECT_EQ(GetNearestPointOnNavMesh({0, 40}, 3, -1), Vec3(0, 40));
}

TEST(SpriteFrameAnim, CallsSkippedFramesOnceAndResumesWhereItPaused) {
  Driver game;
  auto* anim = CraneAnim(FrameRunningType::Loop);
  int calls = 0;
  anim->AddFrameFunc(2, {unowned, [&](SpriteFrameAnim&) { ++calls; }});
  anim->Play();
  // The second step goes from 0.11 s to 0.31 s, from frame 1 straight to frame 3. The function on
  // frame 2 must still run.
  game.frame(0.11), game.frame(0.2);
  EXPECT_EQ(calls, 1);
  anim->Pause();
  game.run(2);
  anim->SetSpeed(20);
  anim->Resume();
  // Progress is kept in frames, not seconds: 3.1 frames plus 0.01 * 20 gives 3.3, still frame 3.
  // Rescaling the 0.32 s played so far at the new speed would give 6.4 and show frame 2.
  game.frame(0.01);
  EXPECT_EQ(anim->targetSpriteRender->picture, Crane(3));
  // One second at speed 20 is five loops past frame 2, yet the count stays at 1: a frame function
  // is used up by its first call.
  game.run(1);
  EXPECT_EQ(calls, 1);
  EXPECT_THROW(anim->PlayAtFrame(4), std::out_of_range);
}

TEST(SpriteFrameAnim, APackagePlaysOneAndSingleRunsEnd) {
  Driver game;
  auto *loop = CraneAnim(FrameRunningType::Loop), *once = CraneAnim(FrameRunningType::OnceReset);
  SpriteFrameAnimPackage package;
  package.Add({loop, once});
  package.Play(loop);
  std::string heard;
  package.onSwitchFrame.add(unowned, [&](int, int current, SpriteFrameAnim&) { heard += toText(current) + " "; });
  once->endCallBack = {unowned, [&] { heard += "end"; }};
  package.Play(once);
  game.run(1);
  // The leading -1 is the loop being stopped when the package switches to the other animation. A
  // run that ends by itself reports no -1, only its end callback.
  EXPECT_EQ(heard, "-1 0 0 1 2 3 end");
  // OnceReset brings back what was shown before playing, here no picture at all.
  EXPECT_EQ(once->targetSpriteRender->picture, nullptr);
}

TEST(AnimationTools, RunsInOrderOnItsClock) {
  Driver game;
  std::string heard;
  // The word is captured by value because the parameter is gone when the callback runs; the text
  // is captured by reference and has to outlive the calls.
  auto says = [&](const char* word) { return Callback<void()>(unowned, [&heard, word] { heard += word; }); };
  AnimationTools::singleton()->AddUA(0.05f, 0.05f, {unowned, [&](float share) { heard += toText(share); }},
                                     says(" end"), says("first "));
  AnimationTools::singleton()->UnscaledDelayRun(0.1f, says("real "));
  Time::setScale(0);
  // With the time scale at 0, only the unscaled record moves on, so "real" is heard first although
  // it was added last.
  game.run(0.5);
  Time::setScale(1);
  // A step of 0.2 s overshoots both the delay and the duration, 0.1 s together. The start callback
  // must still come first, and the share is held at 1.
  game.frame(0.2), game.frame();
  EXPECT_EQ(heard, "real first 1 end");
}

TEST(AnimationTools, ARecordThatThrowsHoldsUpNoOther) {
  Driver game;
  bool ran = false;
  // The failing record is added first, so the one after it runs only if the exception is caught
  // for each record separately.
  AnimationTools::singleton()->AddUA(0.01f, 5, [](float) { throw std::runtime_error("broken step"); });
  AnimationTools::singleton()->NextFrameRun({unowned, [&] { ran = true; }});
  game.expectError("broken step");
  game.frame();
  EXPECT_TRUE(ran);
}

TEST(SpriteFrameAnim, AChildMirrorsFramesAndVanishesAtTheStop) {
  Driver game;
  auto* anim = CraneAnim(FrameRunningType::Loop);
  SpriteFrameAnimChild child;
  child.spriteRenderer = Place<Sprite>();
  // At 0.15 s the parent is on frame 1 and shows Crane(1). Mapping that index to a different
  // picture proves that the child looks it up in its own table.
  child.spriteLib = {{1, Crane(3)}};
  anim->onSwitchFrame.add(&child, &SpriteFrameAnimChild::ParentSwitchSprite);
  anim->targetSpriteRender->flipX = true;
  anim->Play();
  game.run(0.15);
  EXPECT_TRUE(child.spriteRenderer->picture == Crane(3) && child.spriteRenderer->flipX);
  anim->Stop();
  EXPECT_EQ(child.spriteRenderer->picture, nullptr);
}

TEST(MeshFrameAnim, StartsInTheMiddleAndBringsTheEarlierMeshBack) {
  Driver game;
  auto* anim = Place<MeshFrameAnim>();
  const auto shown = anim->object().add<MeshRenderer>();
  const Mesh *quad = &BuiltinMesh::verticalQuad(), *floor = &BuiltinMesh::horizontalQuad();
  // This mesh has to be in place before playing starts, since it is the one brought back at the
  // end.
  shown->mesh = quad;
  anim->SetTargetMeshFilter(shown);
  anim->Init(FrameRunningType::OnceReset, {quad, quad, floor});
  std::string heard;
  anim->onSwitchFrame.add(unowned, [&](int last, int now, MeshRenderer&) { heard += format("{0}>{1} ", last, now); });
  anim->PlayAtFrame(2);
  EXPECT_EQ(shown->mesh, floor);
  game.run(1);
  EXPECT_EQ(shown->mesh, quad);
  anim->Play();
  anim->Stop();
  // The natural end after frame 2 restores the mesh without an event, so the next Play starts from
  // -1 again. An explicit Stop does report the change to -1.
  EXPECT_EQ(heard, "-1>2 -1>0 0>-1 ");
}

TEST(ImageFrameAnim, EachKindEndsInItsOwnWay) {
  using enum ImageRunningType;
  Driver game;
  // Each row holds the kind, whether the image stays enabled after the stop, and the index of the
  // frame left in it. Loop has wrapped to frame 0 by then; the other two stay on the last frame.
  for (auto [kind, shows, lastFrame] : {std::tuple{OnceContinue, true, 1}, {OnceDisable, false, 1}, {Loop, false, 0}}) {
    auto* anim = Place<ImageFrameAnim>();
    anim->targetImage = anim->object().add<Image>();
    anim->runningType = kind, anim->controlImageEnable = true;
    anim->SetSpriteArray({Crane(0), Crane(1)});
    anim->StopOnLoopEnd();
    game.run(0.3);
    EXPECT_FALSE(anim->IsPlaying());
    EXPECT_EQ(anim->targetImage->enabled(), shows);
    EXPECT_EQ(anim->targetImage->picture, Crane(lastFrame));
    anim->SetPlaying(true);
    EXPECT_TRUE(anim->targetImage->enabled());
  }
}

TEST(SpriteParticle, CopiesStayBehindAndEndWithTheEmitter) {
  Driver game;
  auto* emitter = Place<Sprite>()->object().add<SpriteParticle>();
  auto data = std::make_shared<SpriteParticleDataModule>();
  data->poolSize = 8, data->interval = 0.1f, data->lifeTime = 0.25f, data->worldSpace = true;
  emitter->Init(data);
  emitter->Play();
  // Copies appear every 0.1 s and live 0.25 s, so at 1.04 s those from about 0.8, 0.9 and 1.0 s
  // remain. That is three, well below the pool size of 8.
  game.run(1.04);
  emitter->object().setPosition({5, 0});
  const auto live = SpriteParticle::worldRoot().allBelow<Sprite>();
  ASSERT_EQ(live.size(), 3u);
  EXPECT_EQ(live[0]->object().position().x, 0);
  emitter->object().destroy();
  game.frame();
  // The root must be empty of idle pooled copies too, not just of visible ones.
  EXPECT_TRUE(SpriteParticle::worldRoot().children().empty());
}

TEST(SpriteParticleOnce, WaitsShowsAndDropsWhatIsTooMuch) {
  Driver game;
  auto* source = Place<Sprite>();
  // One record more than the 32 that can be shown at once; the extra one is dropped without an
  // error.
  for (int i = 0; i < 33; ++i) {
    auto data = std::make_shared<SpriteParticleOnceDataModule>();
    data->renderer = source, data->delayTime = 1, data->lifeTime = 1;
    data->scaleFunction = [](float share) { return share; };
    SpriteParticleOnce::singleton()->Add(data);
  }
  // The source goes away before the delay is over, so the waiting records must not depend on it.
  source->object().destroy();
  // The checks fall at 0.8, 1.6 and 2.4 s: during the delay, during the life from 1 to 2 s, and
  // after it.
  for (size_t shown : {0, 32, 0}) {
    game.run(0.8);
    EXPECT_EQ(SpriteParticleOnce::worldRoot().allBelow<Sprite>().size(), shown);
  }
}

TEST(ObjectParts, SpinAndShake) {
  Driver game;
  auto* wheel = Place<SpriteRotate>();
  wheel->rotateSpeed = 0.9f;
  auto* shake = Place<ObjectShake>({3, 0});
  shake->Shake(1, 1);
  game.run(0.5);
  // A speed of 0.9 means 90 degrees per second, so half a second turns the wheel by 45.
  EXPECT_TRUE(Near(wheel->object().localRotation(), {0, 0, 45}, 0.1f));
  // The first shake has faded to half its width by now. A weaker call must not replace it, so the
  // width stays near 0.5.
  shake->Shake(0.3f, 1);
  EXPECT_NEAR(shake->ShakeWidth(), 0.5, 0.02);
  EXPECT_FALSE(Near(shake->object().position(), {3, 0}, 0.4f));
  game.run(1.1);
  // Compared without tolerance: the shake has to restore the stored position, not just add up
  // offsets that nearly cancel.
  EXPECT_EQ(shake->object().position(), Vec3(3, 0));
}

TEST(ObjectParts, ARectangleTurnsAndGrowsWithItsObject) {
  Driver game;
  auto* rect = Place<CustomRect>({10, 0});
  rect->localRect = {1, 0, 2, 1};
  rect->object().setLocalScale({2, 2, 1});
  rect->object().setLocalRotation({0, 0, 90});
  const Vec4 world = rect->worldRect();
  // The corner (1, 0) is doubled to (2, 0), turned to (0, 2) and moved to (10, 2). The size (2, 1)
  // becomes (4, 2) and turns to (-2, 4), so a width can be negative.
  EXPECT_TRUE(Near({world.x, world.y}, {10, 2}) && Near({world.z, world.w}, {-2, 4}));
}

TEST(StartLoopAudioPlayer, LoopsAfterTheIntro) {
  Driver game;
  auto* source = Place<AudioSource>();
  auto* player = source->object().add<StartLoopAudioPlayer>();
  player->current = {Resources::load<AudioClip>("SFX/default_scene_摆放建筑_0"),
                     Resources::load<AudioClip>("SFX/default_scene_摆放建筑_1")};
  player->Play();
  game.run(0.05);
  EXPECT_NEAR(source->timeLeft(), player->current.start->seconds - 0.05, 0.03);
  // Together with the 0.05 s already played, this ends just past the intro.
  game.run(player->current.start->seconds);
  EXPECT_TRUE(source->clip == player->current.loop && source->loop && source->playing());
}

TEST(ToolkitGallery, TheBarFlashesOverTwoStrips) {
  Driver game({.scene = "ToolkitGallery"});
  game.run(1.1);
  auto& target = game.at<ToolkitGallery>();
  target.setEnabled(false);
  target.health = 120;
  game.run(2);
  HPBar& bar = *HPBar::singleton();
  // A strip holds 50 health: 120 is two full strips and 20 of a third, which is filled to 20 / 50
  // = 0.4.
  EXPECT_EQ(bar.hpStripCount->text, "3");
  EXPECT_NEAR(bar.barImage[3]->amount, 0.4, 0.001);
  EXPECT_EQ(bar.barImage[1]->colour, bar.barColor[1]);
  target.health = 80;
  game.frame();
  // The loss from 120 to 80 crosses a strip border, so it needs two flashes: the 20 left in the
  // third strip and the top 20 of the second. The latter ends at the right edge of the frame and
  // covers 0.4 of its width, 240.
  ASSERT_EQ(bar.whiteShackList.size(), 2u);
  const auto& lower = bar.whiteShackList[1];
  EXPECT_EQ(lower.sortingOrder, 5);
  EXPECT_TRUE(Near(lower.targetImage->rect().corners()[2], bar.frame->corners()[2], 0.01f));
  EXPECT_NEAR(lower.targetImage->rect().size().x, 240, 0.01);
  target.health = 0;
  game.run(2);
  EXPECT_TRUE(bar.whiteShackList.empty() && !bar.root->active());
}

TEST(ToolkitGallery, WidgetsFollowWhatTheyWatch) {
  Driver game({.scene = "ToolkitGallery"});
  game.run(1.1);
  auto rect = [&](const char* path) -> Rect& { return *game.at(path).rect(); };
  EXPECT_EQ(game.at("帧率").get<Text>()->text, "60 FPS");
  EXPECT_EQ(rect("限宽").size().x, 400);
  EXPECT_EQ(rect("随组").size(), (Vec2{190, 90}));
  EXPECT_EQ(game.at("小框/字").get<Text>()->size, 21);
  EXPECT_TRUE(Near(rect("光").anchoredPosition(), {90, -50}, 4));
  EXPECT_TRUE(game.at("光").get<Particles>()->playing());
  EXPECT_NEAR(rect("HighLightChild").anchoredPosition().x, -7 - 0.3 * 480, 0.01);

  // A fill that ends halfway through the left border shows half of that border.
  auto image = game.at("双层").get<SlicedFilledImage>();
  image->amount = 0, image->opFillAmount = image->picture->slice.left / 2 / 480;
  VertexHelper mesh;
  ASSERT_TRUE(image->OnPopulateMesh(mesh));
  // Nine quads of four vertices, a single grid. The columns beyond the cut are not dropped but
  // squeezed to zero width, which is why the last vertex shares its x with the first quad's cut
  // edge.
  ASSERT_EQ(mesh.vertices.size(), 36u);
  EXPECT_NEAR(mesh.vertices[2].uv.x, image->picture->slice.left / 2 / image->picture->size.x, 1e-5);
  EXPECT_EQ(mesh.vertices.back().position.x, mesh.vertices[2].position.x);
  image->fill = FillDirection::clockwise;
  // Only straight fills are supported; a radial direction yields no mesh.
  EXPECT_FALSE(image->OnPopulateMesh(mesh));
}

TEST(ToolkitGallery, BordersStayWholeAndButtonsTintTheirTexts) {
  Driver game({.scene = "ToolkitGallery"});
  game.frame();
  // Each cell has four vertices of its own, and the first and third are opposite corners, so their
  // difference is the size of the cell.
  auto cellSize = [&](const char* name, size_t cell) {
    VertexHelper mesh;
    game.at(name).get<NineSliceImage>()->OnPopulateMesh(mesh);
    return mesh.vertices.at(4 * cell + 2).position - mesh.vertices.at(4 * cell).position;
  };
  const Picture &card = *game.at("反九宫").get<Image>()->picture, &bar = *game.at("带边").get<Image>()->picture;
  EXPECT_TRUE(Near(cellSize("反九宫", 4), card.size - Vec2{card.slice.left, card.slice.bottom}));
  // The room left between the fixed borders is split into two equal stretched parts, and this cell
  // is one of them.
  EXPECT_NEAR(cellSize("带边", 4).x, (480 - bar.slice.left - bar.slice.right) / 2, 0.01);
  EXPECT_NEAR(cellSize("带边", 7).x, bar.slice.right, 0.01);

  auto& setter = game.at<ButtonTextSetter>();
  Text& label = *setter.getBelow<Text>();
  label.colour.a = 0.5f;
  setter.get<Button>()->interactable = true;
  game.frame();
  // The setter changes the colour but keeps the label's own alpha.
  EXPECT_EQ(label.colour, setter.interactableColor.withAlpha(0.5f));
}

TEST(CameraTools, CapturesChosenLayers) {
  Driver game({.scene = "ToolkitGallery"});
  game.frame();
  auto colours = [](const Bitmap& image) { return std::set(image.pixels.begin(), image.pixels.end()).size(); };
  const auto target = CameraTools::Capture(*Camera::main(), IntVec2{54, 96});
  // The picture is saved before the next capture because that one draws into the same target and
  // replaces its contents.
  EXPECT_GT(colours(Bitmap::loadPng(CameraTools::SaveRenderTextureFile(*target).value())), 10u);
  EXPECT_EQ(CameraTools::Capture(*Camera::main(), {54, 96}, Layers::mask("Body")), target);
  // Nothing in the scene is on this layer, so only the background colour remains.
  EXPECT_EQ(colours(target->image()), 1u);
}
