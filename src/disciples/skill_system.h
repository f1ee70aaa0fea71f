// The skill books that no disciple has in a slot. A book is either here or in one slot of one disciple.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/kro_behaviour.h"
#include "disciples/skill_data.h"

struct SkillSystemSaveData {
  std::vector<std::shared_ptr<SkillData>> skills;  // the latest last
  RECORD(SkillSystemSaveData, skills)
};

class SkillSystem : public KroBehaviour {
  CLASS(SkillSystem, KroBehaviour)
  SINGLETON(SkillSystem)
 public:
  using Book = std::shared_ptr<SkillData>;

  const std::vector<Book>& Skills() const { return esData_.skills; }
  void AddSkillData(Book skillData);
  // A new one; several are saved together at the end.
  void AddSkillData(const std::string& skillName, int level, bool saveNow);
  void RemoveSkillData(std::vector<Book> skillDataList);
  // At the same place; nothing happens when the old one is not here.
  void ReplaceSkillData(const Book& oldData, Book newData);
  void Save() const;

  void onWake() override;

 private:
  SkillSystemSaveData esData_;
};
