// The sect's scene as a whole: loads it in order, and is the one way to place, move, upgrade and remove buildings, to lay
// floors and to move disciples between the lists of the roster. It keeps scene, saves and missions in step.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>

#include "core/game.h"

class AbandonedBuilding;
class Body;
class Building;
class CharacterData;
class Map;
struct BuildingESData;
enum class TilemapLayer : int;

class Player : public Component {
  CLASS(Player, Component)
  SINGLETON(Player)
 public:
  using Record = std::shared_ptr<CharacterData>;
  using StartBefore = std::function<void(Building*)>;  // sees a new building before it starts

  // Once in each visit: buildings and disciples stand, the sect master does not yet.
  Event<void()> playerLoadingEnd;
  bool isPlayerStartEnd() const { return isPlayerStartEnd_; }

  // For what outlives the scene. Begin: subscribe to this visit's playerLoadingEnd here.
  static inline Event<void()> mOnLoadBegin, mOnLoadEnd;
  // Whoever answers true has asked ReadyForUpgrade(), and takes the payment.
  static inline Event<void(Building* building, Callback<void(bool)> answer)> mOnAskLevelUp;

  // Floors. Only SetTiles tells the path search.
  void SetTile(Map* map, TilemapLayer layer, Vec3 screenPosition, const std::string& tileName);
  void SetTile(Map* map, TilemapLayer layer, const std::string& tileName, IntVec2 cell);
  void SetTiles(Map* map, TilemapLayer layer, std::span<const std::string> tileNames, std::span<const IntVec2> cells);

  // Buildings. A record under construction gets a site in its place. None when it does not fit there.
  Building* TrySetBuild(BuildingESData data, bool saveNow, bool callActionEnum_建筑完成,
                        const StartBefore& startBefore = {});
  Building* SetBuild(BuildingESData data, const std::optional<std::string>& upgradeData, bool saveNow,
                     bool callActionEnum_建筑完成, const StartBefore& startBefore = {});
  bool RemoveBuild(Building* building);  // the caller destroys it; false: somebody has taken it away already
  bool MoveBuild(Building* building, Vec3 worldPosition);

  bool CanLevelUp(Building* building) const;       // all that it takes is there
  bool CheckCanLevelUp(Building* building) const;  // the sect's level only; tells the player why not
  void CallCanvasToLevelUpBuild(Building* building, Callback<void(bool)> callback);
  void LevelUpBuild(Building* building);  // it has been paid for
  void AbandonedBuildCompleted(AbandonedBuilding* site, Vec3 newCreteBuildPosition, std::string nextBuildData);

  // Disciples. Who gets a unit stands at the gate.
  Vec3 GatePosition() const;  // this object stands in for it until it is built
  Body* SetRelaxBodyToWorkActive(Record record);
  void SetWorkActiveBodyToRelax(Body* body);
  Body* SetOutsideBodyToActiveBody(Record record);  // none while the sect is full
  void SetBodyToTravel(Record bodyCharacterData, bool saveNow);
  void SetTravelBodyToActiveOrRelax(int64_t onlyID, bool saveNow);
  void RemoveBody(Record record, Body* body = nullptr);  // for good
  static inline Event<void(int64_t onlyID)> mOnDismiss;

  void onStart() override { run(Load()); }
  void onDisable() override;

 private:
  Routine Load();
  Routine LoadSect();
  Body* PlaceAtGate(Body* body) const;
  Body* BringBack(const Record& record) const;

  bool isPlayerStartEnd_ = false;
};
