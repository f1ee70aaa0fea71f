/*
 * Keeps the list of loose books and writes the whole of it to the save; books are found by
 * pointer, so two with equal contents are not taken for each other.
 */
#include "disciples/skill_system.h"

#include "data/saves/player_data.h"

REFLECT(SkillSystem) {}

void SkillSystem::onWake() {
  esData_ = PlayerData::ES3Load("SkillSystem", SkillSystemSaveData{});
  std::erase(esData_.skills, nullptr);
}

void SkillSystem::Save() const { PlayerData::ES3SaveAsync(this, "SkillSystem", esData_); }

void SkillSystem::AddSkillData(Book skillData) {
  esData_.skills.push_back(std::move(skillData));
  Save();
}

void SkillSystem::AddSkillData(const std::string& skillName, int level, bool saveNow) {
  esData_.skills.push_back(std::make_shared<SkillData>(SkillData{skillName, level}));
  if (saveNow) Save();
}

// Taken by value, so a caller may hand in Skills() itself: the loop runs over a copy while the
// list shrinks. Books that are not in the list are passed over.
void SkillSystem::RemoveSkillData(std::vector<Book> skillDataList) {
  for (const Book& book : skillDataList)
    if (auto at = std::ranges::find(esData_.skills, book); at != esData_.skills.end()) esData_.skills.erase(at);
  Save();
}

void SkillSystem::ReplaceSkillData(const Book& oldData, Book newData) {
  const auto at = std::ranges::find(esData_.skills, oldData);
  if (at == esData_.skills.end()) return;
  *at = std::move(newData);
  Save();
}
