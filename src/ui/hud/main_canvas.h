// The HUD: counters, the master's portrait and the feature buttons, and the player's finger on the sect map. The first one
// comes with "Main" and stays for the whole game, at the bottom of the pages. See docs/hud.md.
//
// A window that only ends the map's interaction needs no more than map_interaction.h.
#pragma once

#include <span>

#include "engine/tween/tween.h"
#include "ui/framework/base_canvas.h"
#include "ui/hud/map_interaction.h"

class Body;
class Building;

// What shows in one kind of scene only.
struct ShowUIClass {
  enum class Kind { 主页面, 主线选关地图 };
  friend const Enumeration& enumerationOf(Kind);

  Kind ShowType{};
  std::vector<Ref<Object>> 显示父级;
  RECORD(ShowUIClass, ShowType, 显示父级)
};

class MainCanvas : public BaseCanvas {
  CLASS(MainCanvas, BaseCanvas)
 public:
  static Ref<MainCanvas> singleton();  // none before "Main" was entered

  Ref<Text> 宗门声望等级, 灵石数量, 补天石数量, 行动力数量, playerName;
  Ref<Image> 宗门声望经验Amount, mouseHoldingTimerAmount;
  Ref<Figure> playerSkeleton;
  Ref<Object> horizontalLayoutGroup, mouseHoldingTimerTrans;
  std::vector<ShowUIClass> showUIList;
  std::vector<Ref<Object>> hideObjects;  // make room for the drum

  Ref<Object> 建造按钮, 编辑按钮, 招募按钮, 震天鼓按钮, 世界按钮父类, 商店按钮, 通行证按钮, 邮件, 左侧活动, 活动轮播图;
  Ref<Object> 交易阁按钮, 委托板按钮, 蓬莱岛按钮, 活动小菜单, 藏宝阁按钮, 弟子活动按钮, 提示点击建造按钮;
  Ref<Object> 世界地图, 返回宗门, 星星收集进度, 主线关卡信息;
  Ref<Button> 世界按钮的按钮, 弟子按钮, 七日迎新;

  void CheckScene();
  void HideObjects(bool isShow);
  void ShowMaster();  // his looks and his name, as the sect record has them now
  void OnReName();
  void OnShengWangLevelUP();  // pays the lowest level that is still owed, once nothing else is on the screen

  // Features appear one by one (main_canvas_buttons.cpp). The HUD notices those of the buildings by itself.
  bool 交易阁开放状态 = false, 委托板开放状态 = false, 蓬莱岛开放状态 = false;
  void ShowUnlockedButtons();  // as the tutorial's flag has them
  void 开放建造();
  void 开放招募功能();
  void 开放震天鼓();
  void 开放世界按钮();
  void 开放商店通行证邮件等();
  void 开放交易阁();
  void 开放委托板();
  void 开放蓬莱岛();

  void OpenBuildingOnClick();
  void OpenBuildingEditOnClick();
  void ShopBtnOnClick();
  void HumanManagementBtnOnClick();
  void QuestBtnOnClick();
  void DrawHumanBtnOnClick();
  void WarehouseOpenBtnOnClick();
  void 交易阁按钮OnClick();
  void 委托板按钮OnClick();
  void 蓬莱岛按钮OnClick();
  void 弟子按钮OnClick();
  void 声望按钮OnClick();
  void OpenShopPanel();
  void OpenTXZPanel();
  void 打开世界地图();
  void 打开邮件();
  void ActivePanelOnClick();
  void OpenWeekLoginCanvas();
  void OpenNewPlayer7DayCanvas();
  void On灵石Click();
  void On补天石Click();
  void On行动力Click();
  void DrumBtnOnClick();
  void BackKindom();
  void ShowActivityBtnOnClick();
  void HideActivityBtnOnClick();
  // For buttons that lead nowhere.
  void WarehouseBtnOnClick() {}
  void BuildingWarehouseBtnOnClick() {}
  void DiscipleBtnOnClick() {}
  void WorldBtnOnClick() {}
  void RecruitmentBtnOnClick() {}

  // The finger on the map (main_canvas_input.cpp). Places are pixels of the screen.
  static constexpr float holdingMax = 1;  // seconds until a building is picked up
  bool InteractionActive = true;
  Ref<Building> currentChooseBuilding;
  Ref<Body> currentChooseBody;
  Ref<OtherInteraction> currentChooseInteraction;

  void MouseDown(Vec3 mousePosition);
  void MouseHold(Vec3 mousePosition);
  void MouseUp(Vec3 mousePosition);
  static Ref<OtherInteraction> RaycastInteraction(std::span<Collider* const> hits);
  static Ref<Body> RaycastBody(std::span<Collider* const> hits);
  static Ref<Building> RaycastBuilding(std::span<Collider* const> hits);  // the one nearest to the viewer
  Ref<Building> HiddenDebrisAt(Vec3 mousePosition) const;                 // small pieces take taps through a house

  // For the tutorial: taps on other buildings go to the callback. Small debris always answers.
  void SetOnlyCanInteractionBuilding(std::string buildingName, Callback<void(Building*)> onclickOtherBuilding);
  void SetOnlyCanInteractionBuilding(std::vector<std::string> buildingNames,
                                     Callback<void(Building*)> onclickOtherBuilding);
  void ClearOnlyCanInteractionBuilding();

  void ApproachBuilding(Building& building);  // it swells, the camera comes, and it is entered
  void MoveBuilding(Vec3 mousePosition, Building* building);
  static void BuildOKCallback();
  static void BuildCancelCallback() {}
  static void BuildRetrieveCallback(Building* building);

  void Open(CanvasType type, bool isManagerCommand = false) override;
  void onWake() override;
  void onEnable() override;
  void onStart() override;
  void onFrame() override;
  void onDisable() override;

 private:
  void OnSceneLoaded(const std::string& scene);
  void OnLoadBegin();
  void OnLoadEnd();
  void ListenToCounters();
  void 灵石数量变化(int now, int amount = 0);
  void 补天石数量变化(int now, int amount = 0);
  void 行动力数量变化(int now, int amount = 0);
  void 宗门声望经验变化(int exp = 0);
  void 宗门声望等级变化(int level = 0);
  void ShowRecoveryTime();
  void HideRecoveryTime();
  bool IsBare() const;  // nothing lies above it, and it is not just coming back
  Object& RecoveryPanel() const;

  void WakeButtons();
  void OnBuildingPlaced(Building& building);

  void JoinMapInput();
  void TapBody(Body& body);
  void TapBuilding(Building& building);
  void EnterTappedBuilding();
  void CallOffApproach();
  bool IsRestricted(const Building& building) const;
  void LetGo();
  void FollowPress();  // in every frame

  Countdown rewardCheck_{0.5f};
  bool besideStamina_ = false;  // the pointer, on the bare map, since a window last lay above it

  std::vector<std::string> onlyCanInteractionBuildingNames;
  Callback<void(Building*)> onclickOtherBuilding_;
  float mouseHoldingTimer = 0;
  bool approaching_ = false;  // the camera is on its way to the tapped building
  Tween approach_, pop_;
};
