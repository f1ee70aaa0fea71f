/*
 * Reaches into the game's managers directly, without a tap, to set up or read what a test needs:
 * content, clock, items, teams and deaths. These are free functions without state of their own;
 * they work on the singletons and static tables of the running game.
 */
#include "devtools/testing/shortcuts.h"

#include <cstdlib>

#include "battle/battle.h"
#include "battle/character.h"
#include "battle/fight/team.h"
#include "buildings/factory.h"
#include "core/time/network_time.h"
#include "data/items/player_item_data.h"
#include "data/tables/data_manager.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "disciples/skill_data.h"
#include "engine/text/text.h"
#include "world/units/body.h"

void LoadContent() {
  DataManager::Init();
  // Loading is a routine that normally goes on from frame to frame; here it is stepped to its end
  // at once.
  Routine loading = PrefabManager::Init();
  while (loading.step()) continue;
}

// Takes the text by value, so that the coroutine holds its own copy when it resumes.
static Task<std::string> Answer(std::string date) { co_return date; }

void SetClock(Date local) {
  static const char* const months[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                       "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
  // Marks the given time as local first, so that the conversion to universal time starts from the
  // right kind.
  local.kind = Date::Kind::Local;
  const Date utc = local.toUniversal();
  // The month is put in by hand as its English short name; month 3 takes months[2], Mar.
  const std::string text = utc.text("dd ") + months[utc.month() - 1] + utc.text(" yyyy HH:mm:ss");
  // Stands in for the server during this one fetch, and is taken away right after it.
  NetworkTime::askServer = {unowned, [=] { return Answer("Tue, " + text + " GMT"); }};
  NetworkTime::FetchTimeFromSdk({}, {}, 1);
  NetworkTime::askServer = nullptr;
}

int Held(std::string_view item) { return PlayerItemData::GetCount(item); }
void Give(std::string_view item, int count) { PlayerItemData::AddCount(item, count, true); }
// Adds the difference, which may be negative: with 30 held, Hold of 10 adds -20.
void Hold(std::string_view item, int count) { Give(item, count - Held(item)); }

std::shared_ptr<SkillData> Book(std::string_view skill, int level) {
  return std::make_shared<SkillData>(SkillData{.skillName = std::string(skill), .upgrade = level});
}

void Queue(Factory& factory, int jobs) {
  for (int i = 0; i < jobs; ++i) factory.AddJob(*factory.levelConfig[0].factoryOutputList.outputSos[0]);
}

std::vector<std::shared_ptr<CharacterData>> Roster() { return BodyManagerES::singleton()->AllCharacterData(false); }

void Enlist(Team& team, size_t most) {
  // Those already in the team count towards the limit, so a team of two and a limit of three takes
  // one more.
  most = std::min<size_t>(most, Team::maxMembers);
  for (const auto& record : Roster())
    if (team.bodysOnlyID.size() < most) team.bodysOnlyID.push_back(record->OnlyID);
}

void Slay(Ref<Body> body) {
  // The blow has no attacker. The checks let the same body be passed again after it has fallen.
  if (body && !body->isDeath && !body->battle()->IsDown())
    body->character()->GetTrueDamage(nullptr, BuffID::none, 1e15f, 真实伤害类型::特殊);
}

void SlayAll(std::vector<Ref<Body>> side) {
  // Up to three blows for one who gets up again; Slay skips those that are no longer needed.
  for (const Ref<Body>& body : side)
    for (int blow = 0; blow < 3; ++blow) Slay(body);
}

bool Says(std::string_view words) {
  return std::ranges::any_of(allInScene<Text>(), [&](const Text* text) { return text->text == words; });
}

bool Looking() { return std::getenv("LOOK"); }

void Snapshot(Driver& game, std::string_view name) {
  if (const char* folder = std::getenv("LOOK")) game.picture(format("{0}/{1}.png", folder, name));
}
