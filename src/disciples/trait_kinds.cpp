// The traits that act on the living unit, but for those at work (world/work/work_traits.cpp). Their numbers stand in
// Prefabs/Personality.xml and Talent.xml.
#include "battle/battle.h"
#include "battle/character.h"
#include "battle/effects/msg_float.h"
#include "battle/skill.h"
#include "core/other_tool.h"
#include "core/time/update_ex.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "disciples/relation_system.h"
#include "disciples/traits.h"
#include "engine/base/random.h"
#include "engine/world/scenes.h"
#include "world/map/map.h"

using enum PropertyType;

namespace {

void Exclaim(const Body& body, IMsgFloatParent* parent, std::string words, Color outline, float lift = 0.2f) {
  MsgFloatCanvas::singleton()->AddTextMsgString(parent, std::move(words), body.headPosition() + Vec3(0, lift), outline,
                                                1, 1, MsgAnimType::UpFloat);
}

}  // namespace

// ---- by his books ---------------------------------------------------------------------------------------------------

class XX全书 : public Talent {
  CLASS(XX全书, Talent)
 public:
  float offset = 0.2f;  // for each skill of the own element
  PropertyType offsetType = 攻击;

  // A slot adds 1 if it holds a book of the owner's element and 0 if it is empty or the element
  // differs. Three such books give 0.2 * 3 = 0.6 as y.
  std::vector<NamedOffset> Offsets(const CharacterData& owner) const override {
    float count = 0;
    for (const auto& [slot, book] : owner.skillNames) count += book && book->Get灵根Type() == owner.灵根;
    return {{offsetType, object().name, {.y = offset * count}}};
  }
};
REFLECT(XX全书) { AUTHORED(offset, offsetType); }

// ---- on a kind of map -----------------------------------------------------------------------------------------------

template <class Base>
class MapTrait : public Base {
 public:
  MapTrait(std::vector<MapKind> maps, float factor, std::vector<PropertyType> attributes)
      : maps_(std::move(maps)), factor_(factor), attributes_(std::move(attributes)) {}

  // This only listens. Which map he is on is known when the body is put there, and
  // MapOnAddThisBody gives the bonus then, if the kind of map is in the list.
  void OnAdd(Character& character) override {
    Base::OnAdd(character);
    character.body()->mapOnAddThisBody.add(this, &MapTrait::MapOnAddThisBody);
  }

 private:
  void MapOnAddThisBody(Map* map) {
    if (std::ranges::find(maps_, map->kind) == maps_.end()) return;
    for (PropertyType type : attributes_) this->Give(type, this->object().name, {.w = factor_});
  }

  std::vector<MapKind> maps_;
  float factor_;
  std::vector<PropertyType> attributes_;
};

// What follows the base class goes to the constructor of MapTrait: the kinds of map, the factor
// and the attributes. One factor serves all attributes of a trait, so 特训大师 gives 1.5 to both 攻击
// and 神识 in training.
TRAIT_KIND(喜欢特训, Personality, MapTrait<Personality>, {MapKind::Training}, 1.1f, {攻击})
TRAIT_KIND(讨厌特训, Personality, MapTrait<Personality>, {MapKind::Training}, 0.9f, {攻击})
TRAIT_KIND(特训大师, Talent, MapTrait<Talent>, {MapKind::Training}, 1.5f, {攻击, 神识})
TRAIT_KIND(守塔人, Talent, MapTrait<Talent>, {MapKind::Tower}, 1.5f, {神识})
TRAIT_KIND(伏魔使者, Talent, MapTrait<Talent>, {MapKind::Tower, MapKind::Campaign, MapKind::Training}, 1.5f,
           {神识, 攻击})

// ---- for the team ---------------------------------------------------------------------------------------------------

class 战斗开始时增加全队属性 : public Talent {
  // Which attribute is raised, by how much and under what name are all authored, so another talent
  // of this sort needs data and no code. It acts once, as the battle is entered.
  CLASS(战斗开始时增加全队属性, Talent)
 public:
  PropertyType property{};
  MyVector5 v5;
  std::string BuffName;

  void EnterBattle(Map& map) override {
    for (const Ref<Body>& ally : map.AllFriends(self->body().get()))
      if (ally) ally->character()->UpdatePropertyTempPrepOffset(property, BuffName, v5);
  }
};
REFLECT(战斗开始时增加全队属性) { AUTHORED(property, v5, BuffName); }

class 光头使者 : public Talent {
  CLASS(光头使者, Talent)
 public:
  void EnterBattle(Map& map) override {
    // The work is done a frame later, when the map may be gone. The Ref shows that, where a plain
    // pointer would dangle.
    UpdateEx::NextFrameRun(this, [this, map = Ref<Map>(&map)] {
      if (!map) return;
      // His camp decides which list is his own side. He is left out himself, as are bodies that no
      // longer exist.
      for (const Ref<Body>& ally : self->data->camp == Character::PlayerCamp ? map->playerBody : map->enemyBody)
        if (ally && ally != self->body() && IsKin(*ally)) Protect(*ally->character());
    });
  }

 private:
  // Four kinds of relation count as kin; 朋友 and both kinds of 前任 do not.
  bool IsKin(const Body& other) const {
    using enum RelationType;
    // Asked so that beasts and other players' disciples get no rows in the sect's table.
    return std::ranges::any_of(std::array{兄弟, 姐妹, 伴侣, 亲子}, [&](RelationType type) {
      return RelationSystem::singleton()->HasRelationship(other.OnlyID(), self->data->OnlyID, type);
    });
  }
  // The old maximum has to be read before the offset is added, because the healing is the
  // difference between the two. If 1000 becomes 1200, he is healed by 200: one who stood at 900
  // now has 1100 and still lacks 100, as before.
  static void Protect(Character& kin) {
    const float most = kin.data->MaxHealth();
    kin.AddPropertyTempOffset(最大生命, "光头使者", {.y = 0.2f});
    kin.RecoverHealth(kin.data->MaxHealth() - most, false);
    kin.AddPropertyTempOffset(防御, "光头使者", {.y = 0.2f});
  }
};
REFLECT(光头使者) {}

// ---- in a fight -----------------------------------------------------------------------------------------------------

class 不灭意志 : public Talent {
  CLASS(不灭意志, Talent)
 public:
  void OnAdd(Character& character) override {
    Talent::OnAdd(character);
    character.body()->OnDeathAnimPlayComponent.add(this, [this] { return DeathAnimPlayComponent(); });
  }

 private:
  // Returns true while the countdown still runs, and he stays dead; false once he has been
  // revived. The countdown is asked and started again in one call, so ask it just once for each
  // death. He comes back with 0.3 of his maximum, 300 out of 1000.
  bool DeathAnimPlayComponent() {
    if (!cd.IfCountdownOverThenFlush()) return true;
    Exclaim(*self->body(), self.get(), "不灭意志!", {0.9245f, 0.8808f, 0, 1}, 0.5f);  // clear of the healing number
    self->body()->Revive(true);
    self->RecoverHealth(0.3f * self->data->MaxHealth(), true);
    return false;
  }

  Countdown cd{120};
};
REFLECT(不灭意志) {}

class 无双斩击 : public Talent {
  CLASS(无双斩击, Talent)
 public:
  void OnAdd(Character& character) override {
    Talent::OnAdd(character);
    character.uOnMakeDamage.add(this, &Self::UOnMakeDamage);
  }

 private:
  // Critical hits of any skill are saved up without a limit, and each hit of the main skill spends
  // one for 1.5 times the damage. Spending comes before earning, so a critical hit cannot
  // strengthen itself: with none saved, a critical main hit of 100 stays 100 and leaves one for
  // the next.
  void UOnMakeDamage(AttackDamageMessage& hit, Body*) {
    // A hit may come without a skill; the null test keeps it from matching a main skill that is
    // missing too.
    if (upAttack > 0 && hit.fromSkill && hit.fromSkill.get() == self->body()->MainSkill()) {
      hit.finalDamage *= 1.5f;
      Exclaim(*self->body(), nullptr, "无双斩击!", {0.8585f, 0.0526f, 0.0526f, 1});
      --upAttack;
    }
    if (hit.isCrit) ++upAttack;
  }

  int upAttack = 0;  // critical hits that he has not made use of yet
};
REFLECT(无双斩击) {}

class 气息笼罩 : public Talent {
  CLASS(气息笼罩, Talent)
 public:
  void OnAdd(Character& character) override {
    Talent::OnAdd(character);
    character.body()->OnSkillRelease.add(this, [](Body* body, Skill* skill, const std::string&, float, float) {
      // The chance of one in ten is rolled for the second skill alone, as the first test ends the
      // matter for others. On success its cooldown is over at once and it can be released again.
      if (skill != body->SecondSkill() || !OtherTool::RandomSuccess(0.1f)) return;
      Exclaim(*body, body->character().get(), "气息笼罩!", {0.9339623f, 0.8080655f, 0.118948f, 1});
      skill->cd.CountDownOverRightNow();
    });
  }
};
REFLECT(气息笼罩) {}

class 生命值降低时增加属性 : public Talent {
  CLASS(生命值降低时增加属性, Talent)
 public:
  MyVector5 atkOffset{.y = 0.3f}, defOffset{.y = 0.4f};
  float downRate = 0.3f;  // of the health that is left

  void OnAdd(Character& character) override {
    Talent::OnAdd(character);
    character.mOnGetHPDamage.add(this, [this](float, float) { FollowHealth(); });
    character.mOnRecoverHealth.add(this, [this](float) { FollowHealth(); });
    // He may have little health already when the trait is added, and no event would tell of that.
    FollowHealth();
  }

 private:
  // Called after each loss or gain of health, but acts only when the limit is crossed; HasGiven
  // remembers on which side he was. Without that test every further blow would shout and give
  // again. With downRate at 0.3, falling from 0.4 to exactly 0.3 gives both offsets, more blows
  // change nothing, and healing to 0.31 takes them back.
  void FollowHealth() {
    const bool low = self->HealthRatio() <= downRate;
    if (low == HasGiven()) return;
    if (!low) return TakeBack();
    Exclaim(*self->body(), nullptr, object().name + "!", {0, 1, 1, 1});
    Give(攻击, object().name, atkOffset);
    Give(防御, object().name, defOffset);
  }
};
REFLECT(生命值降低时增加属性) { AUTHORED(atkOffset, defOffset, downRate); }

// He gains no experience (Stage::AddExp), but grows for good with each intruder that he kills.
class 灵力丧失 : public Talent {
  CLASS(灵力丧失, Talent)
 public:
  void OnAdd(Character& character) override {
    Talent::OnAdd(character);
    character.mOnMakeDamage.add(this, [this](AttackDamageMessage&, Body* hit) {
      // The victim falls after this event: one who is down already was killed by an earlier blow.
      if (hit->CurrentHealth() <= 0 && !hit->battle()->IsDown() && Scenes::active() == "Main") Grow();
    });
  }

 private:
  // Each kill adds 1 to one attribute picked at random, under a name of its own, so the kills add
  // up there apart from other offsets. Changing that name would start a second count beside the
  // old one. The limit is tested before adding: at 50000 one more is still given, at 50001 no
  // more. A kill that picks a full attribute is lost, for no other is tried.
  void Grow() {
    constexpr std::string_view name = "[灵力丧失]永久增加";
    const PropertyType type = CharacterData::growing[randomInt(0, 4)];
    const Property& attribute = self->data->propertiesDict[type];
    if (attribute.HasPropertyPerpOffset(name) && attribute.GetPropertyPrepOffset(name).z > 50000) return;
    self->AddValuePropertyPrepOffset(type, name, {.z = 1});
    // The growth is meant to last, so it is saved at once with each kill.
    BodyManagerES::singleton()->Save();
  }
};
REFLECT(灵力丧失) {}
