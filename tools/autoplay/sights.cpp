// For the album: the windows, tabs and inner panels that no errand opens.
#include "buildings/abandoned_building.h"
#include "modes/hub/windows/quest_canvas.h"
#include "modes/realm/process.h"
#include "plans.h"
#include "ui/disciples/books/skill_detail_canvas.h"
#include "ui/hud/drum_canvas.h"
#include "ui/hud/main_canvas.h"
#include "veteran.h"

using namespace Plans;

namespace {

// A way from the bare map, in the steps of Finger::Follow. Each window on it is pictured anyway; the name is for a tab or
// a panel at its end.
struct Sight {
  std::vector<std::string_view> way;
  std::string_view page;
};

constexpr std::string_view shop = "MainCanvas.OpenShopPanel", roster = "弟子按钮OnClick",
                           disciple = "HumanChooseUnitUI", draws = "DrawHumanBtnOnClick",
                           bag = "WarehouseOpenBtnOnClick", menu = "ShowActivityBtnOnClick", ship = "蓬莱岛按钮OnClick";

const Sight sights[] = {
    {{"声望按钮OnClick", "兑换码OnClick"}},
    {{"声望按钮OnClick", "繁荣度"}, "繁荣度"},
    {{"On灵石Click"}},
    {{"On行动力Click"}},
    {{"ActivePanelOnClick", "赠礼"}},
    {{"打开邮件", "MailUnit"}, "信"},
    {{"OpenTXZPanel", "解锁"}},
    {{shop, "基金"}},
    {{shop, "页/商城"}},
    {{shop, "页/商城", "特权卡"}, "特权卡"},
    {{shop, "页/商城", "页签/资源"}, "资源"},
    {{shop, "页/商城", "页签/高级"}, "高级"},
    {{shop, "页/商城", "页签/礼包"}, "礼包"},
    {{draws}, "卡池"},
    {{draws, "抽技能OnClick"}, "卡池"},
    {{draws, "抽皮肤OnClick"}, "卡池"},
    {{draws, "OpenDuiHuanCanvas"}, "师门"},
    {{draws, "十方堂OnClick"}, "十方堂"},
    {{draws, "抽皮肤OnClick", "DrawSkinCanvas.OpenDuiHuan"}, "服装"},
    {{draws, "抽皮肤OnClick", "DrawSkinCanvas.OpenDuiHuan", "ShopUnit"}},
    {{draws, "抽技能OnClick", "ShowAllSkillOnClick"}, "功法库"},
    {{roster, disciple, "ShowOnClick(0)"}, "属性"},
    {{roster, disciple, "ShowOnClick(1)"}, "修行"},
    {{roster, disciple, "ShowOnClick(2)"}, "功法"},
    {{roster, disciple, "ShowOnClick(3)"}, "关系"},
    {{roster, disciple, "ShowOnClick(2)", "SkillUnit.BtnOnClick", "SetShowType(2)"}, "升阶"},
    {{roster, disciple, "OnAwakening"}, "觉醒"},
    {{roster, disciple, "HuanZhuangOnClick"}, "换装"},
    {{roster, "Reverse", disciple, "遣返弟子按钮响应"}, "遣返"},
    {{roster, disciple, "洗练OnClick"}, "洗练"},
    {{roster, disciple, "攻击"}},
    {{roster, disciple, "资质"}},
    {{roster, disciple, "资质", "SimplieUnitDetailCanvas.OnClick"}, "孟婆汤"},
    {{"HumanManagementBtnOnClick", "快速安排"}},
    {{"HumanManagementBtnOnClick", "弟子活动"}, "弟子活动"},
    {{"OpenBuildingOnClick", "DecorativeBuildOnClick"}, "装饰"},
    {{"OpenBuildingEditOnClick"}, "编辑"},
    {{bag, "WarehouseItemUnitUI"}, "详情"},
    {{bag, "打开扩充藏宝阁页面按钮相应"}, "扩充"},
    {{"宗门大殿", "职位"}, "职位"},
    {{"宗门大殿", "弟子培养"}, "弟子培养"},
    {{menu, ship}, "港口"},
    {{menu, ship, "OnPenglaiLoftClick"}},
    {{menu, ship, "OnPengLaiJiangLiClick"}},
    {{menu, ship, "OnPengLaiJiangLiClick", "价目"}, "价目"},
};

// What is there only for a while, and is opened in passing: from this window, by this call.
struct Glance {
  std::string_view from, call;
  std::string at;
  bool (*worthIt)() = [] { return true; };
};

bool IsDeepInRealm() { return MiJinGameProcess::singleton() && MiJinGameProcess::data()->effectNames.size() >= 2; }

const Glance glances[] = {
    {"TeamBattleCanvas", "秘境遗物OnClick", "MiJinYiWuBagCanvas", IsDeepInRealm},
    {"TeamBattleCanvas", "秘境背包OnClick", "MiJinAwardCanvas", IsDeepInRealm},
    {"ShowSkillCardCanvas", "ShowSkillCardUnit.OnClick", "SkillSimpleDetailCanvas"},
    {"FactoryDetailsCanvas", "FactoryOutputJobUnit.UnitOnClick", "CancelJobCanvas", Regular::IsTaught},
    {"SectGuardianStoneCanvas", "AwardBuildUnitUI.ButtonOnClick", "GeneralTextCanvas", Regular::IsTaught},
    {"WatchtowerCanvas", "BodyOnClick", "HumanSimpleDetailCanvas", Regular::IsTaught},
};

}  // namespace

void Veteran::TourHud() {
  std::vector<Ref<Button>> hud;
  for (Button* button : MainCanvas::singleton()->object().allBelow<Button>(true)) hud.push_back(button);
  for (const Ref<Button>& button : hud) {
    if (button && !button->effective() && TapButton("MainCanvas.ShowActivityBtnOnClick")) Wait(0.6);
    if (Tap(button.get())) Wait(1);
    GoHome();
  }
}

void Veteran::TourBuildings() {
  Names kinds;
  for (const auto& building : Standing<Building>()) {
    if (!building || dynamic_cast<AbandonedBuilding*>(building.get()) || kinds.contains(building->buildName()))
      continue;
    if (Visit(*building)) kinds.insert(building->buildName()), Wait(1);
  }
}

void Veteran::TourSights() {
  for (const auto& [way, page] : sights)
    if (Follow(way) && !page.empty()) album_.TakePage(page);
  const auto pages = [this](std::string_view call, std::initializer_list<std::string_view> names) {
    for (int index = 0; std::string_view name : names)
      if (Step(format("{0}({1})", call, index++))) album_.TakePage(name);
  };
  if (OpenDoor(QuestType::下山历练) && WaitFor([] { return !IsInSect() && IsInGame() && !TopWindow(); }, 20))
    Step("打开世界地图");
  if (EnterConvention()) pages("XianMenDownBtnPanel.OnClick", {"对手", "天梯榜", "奖励"});
  if (EnterFestival() && Step("ShowOtherOnClick(0)")) pages("ChangePageOnClick", {"任务", "奖励", "排行榜", "兑换"});
}

// The seconds that it saves jump from the roofs only for a moment.
void Veteran::BeatDrum() {
  if (!Follow({"DrumBtnOnClick"})) return;
  for (int beats = 0; beats < 3; ++beats) Press(DrumCanvas::singleton()->drumBtn);
  album_.TakePage("敲");
}

// Up to the question. Only a book that nobody reads can be chosen.
void Veteran::OfferToTearUpBook() {
  if (!Follow({draws, "抽技能OnClick", "ShowAllSkillOnClick", ".SelectUnitDelOnClick"})) return;
  for (int pages = 0; pages < 20 && OnTop<SkillChooseCanvas>(); ++pages, Step("NextPage"))
    for (const auto* book : TopWindow()->object().allBelow<SkillChooseCanvasSkillUnit>())
      if (!book->skillDataWithBody.characterData && Press("SelectOnClick", &book->object()))
        return void(Step("AffirmSelectUnitDelOnClick"));
}

// With gifts he wins every duel and every run.
void Veteran::Forfeit() {
  hurried = forfeits = true;  // he fights no more after this
  if (album_.Lacks("XianMenDefeatCanvas") && Affords({"比武令", 1})) Convention();
  if (album_.Lacks("MiJinDefeatCanvas")) Realm();
}

// Something befalls a disciple only after ten minutes on end in the sect, and he never stays so long.
void Veteran::Idle() {
  for (const double end = played + 25 * minute; played < end && album_.Lacks("RandomEventCanvas"); GoHome())
    WaitFor(TopWindow, minute);
}

// In the middle of any errand, which finds its window on top again afterwards.
void Veteran::TakeGlance() {
  const Ref<BaseCanvas> window = TopWindow();
  for (const auto& [from, call, at, worthIt] : glances) {
    if (!window || window->object().name != from || !album_.Lacks(at) || !worthIt() || !TapButton(call)) continue;
    game.run(0.6, 0.05);
    album_.Look();
    if (TopWindow() && TopWindow() != window.get()) Dismiss();
    game.run(0.6, 0.05);
  }
}
