// A world's map, a scene "World_S…": the master walks among the markers of its levels, its story points and the gate to the
// next world. The HUD brings them the player's taps.
#pragma once

#include "battle/fight/battle_map.h"
#include "engine/draw/material.h"
#include "modes/campaign/world_record.h"
#include "ui/hud/map_interaction.h"

enum class CanvasType : int;
struct Plot;
struct WorldLevelConfig;

// Who joins it only walks: his AI is switched off.
class WorldS1Map : public BattleMap {
  CLASS(WorldS1Map, BattleMap)
  SINGLETON(WorldS1Map)
 public:
  void onWake() override;

 private:
  BattleAI* AddAI(Body& body, Side side) override;
};

class WorldLevelHint : public Component, public OtherInteraction {
  CLASS(WorldLevelHint, Component)
 public:
  int worldID = 0, level = 0;
  Ref<Object> root, canvas, foot;
  const Picture *未完成Sprite = nullptr, *普通Sprite = nullptr, *困难Sprite = nullptr;
  const Picture *星星框 = nullptr, *普通星星 = nullptr, *困难星星 = nullptr;
  std::vector<Ref<Image>> 星星列表;
  Ref<SortingGroup> _sortingGroup;
  Ref<Sprite> _spriteRenderer;
  Ref<Text> levelText;

  LevelPlace place() const { return {worldID, level}; }
  bool ShowOrHide();  // by whether the chosen difficulty has this level
  void Refresh();

  bool CheckIsCanHint() const { return true; }
  bool EnterInteraction() override;
  bool CallEnterInteraction(CanvasType type);  // opens the level's window, or says why not

  void onStart() override;

 private:
  const WorldLevelConfig* worldLevelConfig = nullptr;
};

// A story between two levels. Its object bears the point's name.
class SpecialPlotHint : public Component, public OtherInteraction {
  CLASS(SpecialPlotHint, Component)
 public:
  int worldId = 0, level = 0;  // it stands after this one

  bool EnterInteraction() override;
  void Pulse();

 private:
  void EnterSpecialPlot();

  bool playing_ = false;
};

// Shows the story points below it in the normal difficulty only.
class SpecialPlotMgr : public Component {
  CLASS(SpecialPlotMgr, Component)
 public:
  void UpdateHint();
  void onStart() override;
};

class NextMapHint : public Component, public OtherInteraction {
  CLASS(NextMapHint, Component)
 public:
  bool EnterInteraction() override;
};

class WorldMapManager : public Component {
  CLASS(WorldMapManager, Component)
  SINGLETON(WorldMapManager)
 public:
  static inline Event<void()> OnStartOnceCallback;  // when the next map stands, with the master and the HUD

  Ref<WorldS1Map> map;
  Ref<TileMap> canWalkMap;
  Ref<Object> bodyInitPoint, specialHintParent;

  Ref<Body> kingdomBody;  // none in a sect without a master
  bool isDialog = false;

  WorldLevelHint* FindHint(int worldID, int level) const;  // none for one that is not on this map
  void SetKindomBodyPosition();                            // at the newest level that may be played
  static bool IsOverlayTileOnTilemap(const TileMap& tilemap, const OverlayTile& overlayTile);

  void onStart() override;
  void onFrame() override;

 private:
  void CreateBody();
  static const Plot* GetNowPlot();
  void EnterPlot();
};

// Lets the picture of its sprite drift without end.
class 卷轴背景Mgr : public Component {
  CLASS(卷轴背景Mgr, Component)
 public:
  Vec2 卷动速度;  // widths and heights in a second

  void onWake() override;
  void onFrame() override { material.offset = material.offset + 卷动速度 * Time::delta(); }

 private:
  Material material;  // its own: the authored one is shared
};

class NewMoveAgent : public Component {
  CLASS(NewMoveAgent, Component)
};
