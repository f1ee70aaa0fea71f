// The player who stays: two sittings a day, each a programme of errands that begin and end on the bare map. He reads the
// records to make up his mind, but acts by taps alone. An errand that is interrupted comes round again.
#pragma once

#include <map>
#include <memory>

#include "album.h"
#include "data/items/cost.h"
#include "engine/base/random.h"
#include "fate.h"
#include "fighter.h"

class AbandonedBuilding;
class BelowButtonComponent;
class CharacterData;
class DianQuanDefaultCanvas;
class Factory;
class FactoryOutputSO;
class ItemSO;
class LevelledBuilding;
class SectTechTreeUnit;
struct TechNodeData;
struct Stage;
class Stock;
class TravelDoorUnitUI;
class WarehouseCanvas;
class 商品;

namespace Plans {
struct Needs;
}

struct Wishes {
  int level = 10;
  uint64_t seed = 1;
  std::string keep, pictures, log;
  IntVec2 screen = DriverOptions{}.screen;
  Hand hand = Hand::quick;
  bool kills = false;
  bool fights = false;  // and nothing else
  bool gifts = false;   // whatever he lacks for a purchase is given to him
};

class Veteran : public Fighter {
 public:
  Veteran(Driver& game, Wishes wishes, Say say);
  ~Veteran() override;
  static void SetClockFor(const Wishes& wishes);  // before the game starts

  void Play();       // to the level that was wished; throws a Failure
  void PlayModes();  // only their fights of one day
  std::string Summary() const;

 private:
  using Errand = void (Veteran::*)();
  using Disciple = std::shared_ptr<CharacterData>;

  // Days and sittings (veteran.cpp)
  void Watch() override;
  void WatchIncome();
  void WatchLevel();
  void Tutorial();
  void Sitting(bool morning);
  void Do(std::initializer_list<Errand> errands);
  void Linger();
  void StayAway(bool untilEvening);
  void Away(double seconds);
  void Restart(bool killed);
  void CheckProgress();
  int Day() const;

  bool Did(const std::string& what, bool done);  // counts it for the summary

  // His purse, and the map (estate.cpp)
  bool Affords(const Cost& cost) override;
  bool Invests(const Cost& cost);  // from his allowance, or from 灵石 that the stone does not need
  bool Spares(const Cost& cost);   // the same, and it leaves the stone its materials
  void Spent(const Cost& cost);
  void Collect();
  void RaiseStone();
  void Build();
  void Clear();
  void Upgrade();
  void Buy(const std::string& name);
  bool BeginSite(AbandonedBuilding& site);
  bool LevelUp(LevelledBuilding& building);

  // Workshops and the bag (workshops.cpp)
  void Produce();
  void Staff();
  void SeeWorkBegin();
  void MakeRoomInBag();
  const FactoryOutputSO* BestRecipe(const Factory& factory, const Plans::Needs& needs);
  void SellSurplus(WarehouseCanvas& bag);

  // The halls and the island (halls.cpp)
  void Trade();
  void WelcomeSquads();
  void SendSquads();
  void Research();
  void PostSentries();
  void SendShip();
  bool ServeOrder(size_t slot, const Object& scroll);
  TravelDoorUnitUI* ShowCommission(size_t slot);
  bool FormSquad(TravelDoorUnitUI& card, size_t fewest);
  SectTechTreeUnit* ShowSubject(const TechNodeData& node);

  // Disciples and draws (people.cpp)
  void Raise();
  void Awaken();
  void Teach();
  void Draw();
  void Matchmake();
  bool Marry(const Disciple& groom, const Disciple& bride);
  bool Pick(const Disciple& disciple);
  bool Appoint(const Disciple& disciple);  // where one is asked for
  bool OpenPage(const Disciple& disciple, int tab);
  bool CouldFeed(const Stage& stage);
  bool CouldBreakThrough(const Stage& stage);
  bool OpenSlot(const Disciple& disciple, int slot);
  bool TakeBook(const Disciple& disciple, int slot);
  bool RaiseBook(const Disciple& disciple, int slot);
  bool EnchantBook(const Disciple& disciple, int slot);
  void DrawWith(std::string_view token);

  // Shop, exchanges and the bag's items (shops.cpp)
  void Shop();
  void Barter();
  void Splurge();
  void Unpack();
  bool Purchase(Stock stock, const 商品& goods);
  void DrawCoupons(DianQuanDefaultCanvas& toad);
  void ClaimFunds(const BelowButtonComponent& bar);
  bool PressInBag(WarehouseCanvas& bag, const ItemSO& item);
  bool Melt(const ItemSO& item);
  bool EmptyBoxes(const ItemSO& box);

  // What waits for him (claims.cpp)
  void ClaimLogins();
  void ClaimLetters();
  void ClaimPass();
  void ClaimProsperity();
  void ClaimLoot();
  void ClaimStoryTask();
  void WelcomeVisitor();
  void OpenBox();
  bool Claimed(bool pressed);  // and its popups are closed

  // For the album (sights.cpp)
  void TourHud();
  void TourBuildings();
  void TourSights();
  void BeatDrum();
  void OfferToTearUpBook();
  void Forfeit();
  void Idle();
  void TakeGlance();

  Wishes wishes_;
  Say say_;
  Random chance_;
  int level_ = 0, stones_ = 0;  // as he saw them last
  int allowance_ = 0;           // 灵石 for what is no must
  int achievements_ = 0;
  double way_ = 0;
  int idleDays_ = 0;  // on end, on which nothing came nearer
  Album album_;
  Fate fate_;
  std::map<std::string, int> done_;
};
