/*
 * Keeps a bubble of product icons over each building that reports waiting output, and turns a tap
 * on one bubble into a harvest of that building and then of the others while the bag has room. The
 * events registered below feed the canvas, which stores one bubble per building id. A tap first
 * fixes the target, then a coroutine walks the bubbles. Each harvest takes the goods out of the
 * building before it launches pooled flyers, so these carry only pictures and a message. Finished
 * research has a separate bubble outside the dictionary, which lasts as long as the hall keeps
 * reporting.
 */
#include "ui/buildings/collect_hint_canvas.h"

#include "audio/sound_manager.h"
#include "buildings/auto_factory.h"
#include "buildings/build_es_manager.h"
#include "buildings/build_manager.h"
#include "buildings/building_events.h"
#include "buildings/factory.h"
#include "buildings/halls/sect_basilica.h"
#include "core/per_game.h"
#include "core/tell_player.h"
#include "data/items/item_list.h"
#include "data/items/player_item_data.h"
#include "engine/assets/resources.h"
#include "engine/ui/button.h"
#include "engine/ui/modifiers.h"
#include "sect/tech_nodes.h"
#include "sect/tech_tree.h"
#include "ui/disciples/role_bubble_mgr.h"
#include "ui/framework/canvas_manager.h"
#include "ui/framework/pop_msg_panel.h"
#include "ui/hud/map_interaction.h"
#include "ui/kit/controls.h"
#include "ui/sect/sect_tech_tree_panel.h"
#include "world/map/camera_manager.h"

REFLECT(CompletedUnitMove) {
  AUTHORED(dropDistance, dropDuration, leftOffset, rightOffset, baseSpeed, maxSpeed, maxDistance);
}
REFLECT(CollectHintUnitUI) { AUTHORED(btn, completeItem, skeletonRectTransform, 勾); }
REFLECT(CollectHintCanvas) { AUTHORED(unitPrefab); }

namespace {

// A dozen buildings that are emptied at once must not drown the music.
struct Chimes {
  // stored copies the limits of taken but is an object of its own, so arrivals are not checked
  // against the record kept for departures.
  SoundManager::ColdDownSFXData taken{.coldDownTime = 0.3f, .maxVoices = 3}, stored = taken;  // a chord
};
PerGame<Chimes> chimes;

void Chime(SoundName sound, SoundManager::ColdDownSFXData& rule) {
  if (SoundManager::CanPlayColdDownSound(rule)) SoundManager::PlaySound(sound);
}

[[maybe_unused]] const EventToken heard[] = {
    BuildingEvents::outputReady.add([](Building& building, int jobId, const Picture* icon) {
      CollectHintCanvas::Shown().Show(building, jobId, icon);
    }),
    BuildingEvents::outputGone.add([](Building& building) {
      // Without a layer there are no bubbles, so nothing needs to be created just to close one.
      if (const auto layer = CollectHintCanvas::singleton()) layer->CloseCollectUnit(building);
    }),
    SectBasilica::mOnResearchDone.add(
        [](SectBasilica& hall, const TechNodeData& node) { CollectHintCanvas::Shown().SectBasilicaShow(hall, node); }),
};

// Serves twice: MakeFlyer clones it, and CompletedUnitMove::Init reads its scale to undo the
// growth left by the last flight.
const CompletedUnitMove& FlyerTemplate() {
  return *Resources::loadTemplate<CompletedUnitMove>("Prefabs/Other/完成的生产材料");
}

// The names are tried in order, then a building site, and with none of these the zero vector is
// the target. Among several houses of one name the pick is random, so two calls may differ;
// OnHintClick calls it once per tap and stores the result.
Vec3 TreasureHouse() {
  for (const char* name : {"藏宝阁", "废弃的藏宝阁"})
    if (const auto* houses = BuildManager::singleton()->FindBuild(name); houses && !houses->empty())
      return OtherTool::RandomPick(*houses)->object().position();
  // While it is being raised, its site stands there.
  for (const BuildingESData& record : BuildESManager::singleton()->saveData.buildings.ValueList())
    if (record.siteOf == "藏宝阁") return record.worldPosition;
  return {};
}

// The words are fixed now, but the screen position is worked out when the callback runs, since the
// camera may move during the flight. Wood 3 and stone 2 give "wood +3", a line break and "stone
// +2".
Callback<void()> Announcement(Building* building, const ItemList& goods) {
  std::string words;
  for (const auto& [name, count] : goods.Summed())
    words += format("{0}{1} +{2}", words.empty() ? "" : "\n", name, count);
  return {building, [building, words] {
            const Vec2 place = Camera::main()->worldToScreen(building->TopPosition());
            PopMsgPanel::singleton()->PopMsg(words, place, 1, 0.5f,
                                             [] { return CanvasManager::singleton()->OnlyMainCanvasShow(); });
          }};
}

}  // namespace

// ---- the layer ------------------------------------------------------------------------------------------------------

void CollectHintCanvas::onWake() {
  BaseCanvas::onWake();
  SetShown(unitPrefab, false);
  flyers_ = findNamed("生产材料列表");
  if (!flyers_) flyers_ = Object::create("生产材料列表");
  run(FillPool());
}

// Clones one flyer per frame to spread the cost. GetUnit may be called before this is done; it
// then makes its own flyer, and the pool just ends up larger.
Routine CollectHintCanvas::FillPool() {
  for (int i = 0; i < InitPoolCount; ++i) {
    co_await nextFrame();
    pool.emplace_back(&MakeFlyer());
  }
}

CompletedUnitMove& CollectHintCanvas::MakeFlyer() {
  CompletedUnitMove& flyer = *clone(FlyerTemplate(), flyers_);
  SetShown(flyer, false);
  return flyer;
}

// The front flyer is the one to try, and rotation moves it to the back. With A, B, C and A idle,
// the order becomes B, C, A and A is returned; if A is still flying, a new D is appended and
// returned. The result stays inactive until the caller runs Init.
CompletedUnitMove& CollectHintCanvas::GetUnit(Vec3 position) {
  if (!pool.empty()) std::ranges::rotate(pool, pool.begin() + 1);
  if (pool.empty() || pool.back()->object().active()) pool.emplace_back(&MakeFlyer());
  pool.back()->object().setPosition(position);
  return *pool.back();
}

// One whose building is gone, else a new one. The template stays unused, so that no copy inherits icons.
CollectHintUnitUI& CollectHintCanvas::TakeBubble() {
  for (const auto& [id, bubble] : FactoryAndUnit_Dic) {
    if (bubble->building) continue;
    CollectHintUnitUI& spare = *bubble;
    // The key is copied because id refers into the entry that Remove deletes. Returning right
    // after also keeps the loop from stepping on from a removed entry.
    FactoryAndUnit_Dic.Remove(int64_t{id});
    return spare;
  }
  return *clone(*unitPrefab, unitPrefab->object().parent());
}

void CollectHintCanvas::Show(Building& building, int jobId, const Picture* icon) {
  if (!FactoryAndUnit_Dic.Find(building.onlyID)) FactoryAndUnit_Dic.Set(building.onlyID, &TakeBubble());
  CollectHintUnitUI& bubble = **FactoryAndUnit_Dic.Find(building.onlyID);
  // This has to be asked before bubble.Show, which activates the object. Only a hidden bubble
  // grows from zero; one that is already up just gains an icon.
  if (!bubble.object().active()) {
    killTweens(bubble.object());
    bubble.object().setLocalScale({0, 0, 0});
    tween(bubble.object()).scaleTo(1, 0.2f);
  }
  bubble.Show(building, jobId, icon, false);
}

void CollectHintCanvas::SectBasilicaShow(SectBasilica& sectBasilica, const TechNodeData& techNodeData) {
  // Noted before the early return below, because onFrame closes the bubble once the reports stop.
  researchToldIn_ = Time::frame();
  if (!sectBasilicaUnitUI) sectBasilicaUnitUI = clone(*unitPrefab, unitPrefab->object().parent());
  if (sectBasilicaUnitUI->object().active()) return;
  const Callback<void()> open{&sectBasilica,
                              [&sectBasilica] { SectTechTreePanel::OpenCurrentResearch(sectBasilica, false); }};
  sectBasilicaUnitUI->Show(sectBasilica, TechDataEx::GetBaseTechNode(techNodeData)->icon, true, 0.7f, open);
}

// The hall tells of its research in each frame, until the player has taken it.
void CollectHintCanvas::onFrame() {
  // One frame of slack makes the update order of hall and canvas irrelevant: last told in frame
  // 100, the bubble stays through 101 and closes in 102.
  if (sectBasilicaUnitUI && Time::frame() > researchToldIn_ + 1) sectBasilicaUnitUI->Close();
}

// By default the bubble is only hidden and stays filed under its building for the next output.
// With isRemoveDickey it is destroyed and its entry dropped.
void CollectHintCanvas::CloseCollectUnit(const Building& building, bool isRemoveDickey) {
  const auto* bubble = FactoryAndUnit_Dic.Find(building.onlyID);
  if (!bubble) return;
  (*bubble)->Close();
  if (!isRemoveDickey) return;
  (*bubble)->object().destroy();
  // Comes last, because bubble points into the dictionary and must not be used after the entry is
  // gone.
  FactoryAndUnit_Dic.Remove(building.onlyID);
}

void CollectHintCanvas::Offline(Factory& selfFactory, FactoryOutputJob& job) {
  if (job.CanHarvest()) return Show(selfFactory, job.Id(), job.outputSO->icon);
  selfFactory.CompleteAddListener(&job);
}

void CollectHintCanvas::OnHintClick(CollectHintUnitUI& unit) {
  targetPosition = TreasureHouse();
  run(AllFactory_Click(&unit));
}

// The tapped building goes first, the others follow 0.2 seconds apart. Hidden bubbles are skipped
// before the wait, so they cost no time. The bag is tested after it, since the harvest before may
// have filled the last slot.
Routine CollectHintCanvas::AllFactory_Click(Ref<CollectHintUnitUI> tapped) {
  co_await tapped->HarvestAll();
  for (const auto& bubble : FactoryAndUnit_Dic.Values()) {
    if (!bubble || bubble == tapped || !bubble->object().active()) continue;
    co_await seconds(0.2);
    if (PlayerItemData::BagSlotIsFull()) {
      TellPlayer("仓库已满");  // nothing flies that will not arrive
      break;
    }
    // Asked again, as the bubble may have been destroyed during the wait.
    if (bubble) co_await bubble->HarvestAll();
  }
  PlayerItemData::Save();
}

// ---- a bubble -------------------------------------------------------------------------------------------------------

void CollectHintUnitUI::Init() {
  SetShown(this, true);
  // The rest is set up once per bubble, however often it is shown.
  if (completeItems) return;
  completeItems = SelfGrowthPrefab<>(completeItem.get());
  itemParent = completeItem->parent();
  OnClick(btn, {this, &CollectHintUnitUI::OnTap});
  SetUnitRect(0);
}

void CollectHintUnitUI::Show(Building& over, int jobId, const Picture* icon, bool isShowGou) {
  if (building != &over) Close();
  // Read between Close and Init: Close hides a bubble that changes its building, so it counts as
  // new here, and Init shows it again. Close also stopped the floating, which therefore has to
  // restart.
  const bool appears = !object().active();
  building = &over;
  Init();
  CreateCompleteItem(jobId, icon);
  SetShown(勾, isShowGou);
  if (appears) StartFloating();
  onLate();
}

void CollectHintUnitUI::Show(Building& sectBasilica, const Picture* icon, bool isShowGou, float scale,
                             Callback<void()> tapped) {
  Close();
  building = &sectBasilica;
  // Nothing clears this mark, so a bubble used for research must stay out of the dictionary. It
  // has to be set before onLate, which raises the bubble by 2 because of it.
  是宗门大殿的气泡 = true;
  Init();
  object().setLocalScale({scale, scale, scale});
  // Goes past CreateCompleteItem, which would refuse job id 0.
  AddIcon(0, icon).setLocalScale({1.5f, 1.5f, 1.5f});
  SetShown(勾, isShowGou);
  // Replaces the OnTap handler that Init may just have set, so it must come after Init.
  OnClick(btn, {this, [this, tapped] {
                  Close();
                  tapped();
                }});
  onLate();
}

// Leaves building set, so that TakeBubble does not take the bubble of a merely emptied building
// for a spare one. Killing the tweens ends the floating, which otherwise renews itself; itemParent
// is null until the first Init.
void CollectHintUnitUI::Close() {
  completeItems.DestroyAllGC();
  Job_UnitItemDic.clear();
  if (itemParent) killTweens(itemParent);
  SetShown(this, false);
}

Object& CollectHintUnitUI::AddIcon(int jobId, const Picture* icon) {
  Object& item = *completeItems.GetNext();
  SetShown(item, true);
  SetPicture(item, "Image", icon);
  // The first icon sits in the middle. The place is chosen before the icon is listed, or FreePlace
  // would measure the new icon against itself.
  item.rect()->setAnchoredPosition(Job_UnitItemDic.empty() ? Vec2{} : FreePlace());
  Job_UnitItemDic.emplace_back(jobId, &item);
  return item;
}

void CollectHintUnitUI::CreateCompleteItem(int jobId, const Picture* icon) {
  const bool known = std::ranges::any_of(Job_UnitItemDic, [&](const auto& shown) { return shown.first == jobId; });
  if (jobId == 0 || IconCount() > maxCount || known) return;
  // Grows first, because FreePlace spreads the icons over width_. The size follows the count, so a
  // reused bubble shrinks back with its first icon.
  SetUnitRect(IconCount() + 1);
  Object& item = AddIcon(jobId, icon);
  killTweens(item);
  item.setLocalScale({0, 0, 0});
  tween(item).scaleTo(1, 0.2f);
}

// For the second icon width_ is 90 and one icon is listed, so it looks for a spot at least 90 / 2
// * 0.5 = 22.5 from the other, with the random point scaled by 45. After maxAttempts misses the
// last spot is used even if icons overlap.
Vec2 CollectHintUnitUI::FreePlace() const {
  const float minDistance = width_ / static_cast<float>(IconCount() + 1) * 0.5f;
  Vec2 place;
  const auto isClear = [&](const auto& shown) {
    return (shown.second->rect()->anchoredPosition() - place).length() >= minDistance;
  };
  for (int attempt = 0; attempt < maxAttempts; ++attempt) {
    place = randomInDisc() * static_cast<float>(toInt(width_) / 2);
    if (std::ranges::all_of(Job_UnitItemDic, isClear)) break;
  }
  return place;
}

void CollectHintUnitUI::SetUnitRect(int icons) {
  width_ = defaultWidth + 10 * static_cast<float>(icons);
  object().rect()->setSize({width_, width_});
  const float scale = defaultScale + 0.05f * static_cast<float>(icons);
  skeletonRectTransform->setLocalScale({scale, scale, scale});
}

// Calls itself on completion with a new random goal, so it drifts until Close kills the tween. At
// width 80 the goals scatter by 20 around (8, 2).
void CollectHintUnitUI::StartFloating() {
  const Vec2 goal = (randomInDisc() + Vec2{0.4f, 0.1f}) * (width_ / 4);
  tween(itemParent).anchorTo(goal, 1.8f).ease(Ease::InOutSine).onComplete({this, &CollectHintUnitUI::StartFloating});
}

void CollectHintUnitUI::onLate() {
  if (!building) return Close();
  // An ordinary bubble hides only its parts along with the building and keeps its icons for the
  // return. The research bubble closes entirely.
  const bool seen = building->object().activeInTree();
  if (是宗门大殿的气泡 && !seen) return Close();
  SetShown(itemParent, seen);
  SetShown(skeletonRectTransform, seen);
  PlaceOver(this, building->TopPosition() + Vec3(0, 是宗门大殿的气泡 ? 2 : 0));
  GiveWay();
}

// It pales while a building is placed, and while somebody speaks behind it; then it can still be tapped.
void CollectHintUnitUI::GiveWay() {
  constexpr float pale = 0.2f, perSecond = 5;
  const auto talk = RoleBubbleMgr::singleton();
  const bool inTheWay = MapInteraction::Is(InterationType::Building) || (talk && talk->WordsBehind(*object().rect()));
  // Unscaled time keeps the fade independent of game speed; from 1 down to 0.2 it takes 0.16
  // seconds.
  const float step = perSecond * Time::unscaledDelta();
  if (!group_) group_ = get<AlphaGroup>();
  float& alpha = group_->alpha;
  alpha = std::clamp(inTheWay ? alpha - step : alpha + step, pale, 1.0f);
}

void CollectHintUnitUI::OnTap() {
  if (PlayerItemData::BagSlotIsFull()) return TellPlayer("仓库已满");
  CollectHintCanvas::Shown().OnHintClick(*this);
}

Routine CollectHintUnitUI::HarvestAll() {
  // An own reference, because the bubble may get another building, and the building may vanish,
  // while this coroutine waits between frames.
  const Ref<Building> source = building;
  if (!source || !object().active() || !source->object().active()) co_return;
  auto [icons, amounts] = source->WaitingGoods();
  // A single picture is repeated once per icon in the bubble, so three waiting jobs send three
  // pieces. It is counted before the harvest, which may close the bubble and empty its list.
  if (icons.size() == 1) icons.resize(static_cast<size_t>(std::max(IconCount(), 1)), icons.front());
  // Before they fly, or a tap on another bubble would send them once more.
  if (!source->TryHarvestAll()) co_return;
  CanvasManager::singleton()->RefreshSoon();  // the player may have opened a window meanwhile
  const Vec3 start = source->object().position() + Vec3(0, 2);
  for (size_t i = 0; source && i < icons.size(); ++i) {
    CollectHintCanvas& layer = CollectHintCanvas::Shown();
    // The others follow at the heels of the first: their words would cover each other.
    layer.GetUnit(start).Init(layer.TargetPosition(), icons[i], i == 0 ? Announcement(source.get(), amounts) : nullptr);
    co_await nextFrame();
  }
  Chime(SoundName::default_scene_星星, chimes->taken);
}

// ---- a flying piece -------------------------------------------------------------------------------------------------

void CompletedUnitMove::Init(Vec3 target, const Picture* icon, Callback<void()> callback) {
  killTweensBelow(object());
  object().setActive(true);
  // Each arrival leaves the flyer 1.1 times larger and faded out, so scale and colour are reset
  // for every flight.
  object().setLocalScale(FlyerTemplate().object().localScale());
  get<Sprite>()->picture = icon;
  get<Sprite>()->color = {};
  run(Move(target, std::move(callback)));
}

// Starts from where GetUnit placed the flyer, drops it to a random spot nearby, then sends it to
// the target.
Routine CompletedUnitMove::Move(Vec3 target, Callback<void()> arrived) {
  const Vec3 ground = object().position() + Vec3(randomFloat(-leftOffset, rightOffset), -dropDistance);
  Chime(SoundName::default_scene_星星, chimes->taken);
  co_await tween(this).moveTo(ground, dropDuration).ease(Ease::InOutQuad);

  const float distance = (target - ground).length();
  // Longer ways are flown faster. With the default values a distance of 5 gives speed 7.5 and
  // takes about 0.67 seconds.
  const float flySpeed = lerp(baseSpeed, maxSpeed, distance / maxDistance);
  co_await tween(this).moveTo(target, distance / flySpeed).ease(Ease::InOutQuad);

  arrived();
  Chime(SoundName::default_scene_金币, chimes->stored);
  tween(get<Sprite>()).fadeTo(0, 0.2f);
  tween(this).scaleTo(object().localScale() * 1.1f, 0.2f);
  // Fade, growth and rise run together for 0.2 seconds, so waiting for the rise alone covers all
  // three before the flyer is switched off and free for GetUnit.
  co_await tween(this).moveTo(target + Vec3(0, 1), 0.2f).ease(Ease::OutQuint);
  object().setActive(false);
}
