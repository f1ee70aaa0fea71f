// The way into the secret realm: a difficulty, a ticket, and then the team screen.
//
//   MiJinCanvas::Present(CanvasType::FullPanel);
#pragma once

#include <optional>

#include "data/items/cost.h"
#include "data/saves/pref_value.h"
#include "modes/realm/run_data.h"
#include "ui/framework/instant_canvas.h"

class MiJinCanvas : public SingleCanvas<MiJinCanvas, InstantCanvas> {
  CLASS(MiJinCanvas, BaseCanvas)
 public:
  static constexpr const char* folder = "UI/MiJin/";
  // Of the small realm: in 灵石, and in 补天石.
  static constexpr ByDifficulty<int> 秘境难度价格{3000, 6000, 8000, 15000, 30000, 40000, 60000, 150000},
      秘境难度灵石价格{30, 100, 160, 200, 240, 280, 400, 1000};

  Ref<Text> 小秘境难度Text, 大秘境难度Text;
  Ref<Text> 小秘境补天石进入价格Text, 小秘境灵石进入价格Text, 大秘境进入价格Text;
  Ref<Text> 灵石数量, 补天石数量, 大秘境数量描述, 小秘境灵石每日挑战次数描述;
  Ref<Object> 开放遮罩;  // shuts the big realm on weekdays

  static int canAttackCount();  // today's entries for 灵石
  int 小秘境灵石入场价格() const { return 秘境难度价格.at(static_cast<size_t>(小秘境难度Int->value)); }
  int 小秘境补天石入场价格() const { return 秘境难度灵石价格.at(static_cast<size_t>(小秘境难度Int->value)); }

  void Show();
  void 小秘境入场价格刷新();

  void 小秘境难度增加BtnOnClick() { Step(*小秘境难度Int, 1); }
  void 小秘境难度减少BtnOnClick() { Step(*小秘境难度Int, -1); }
  void 大秘境难度增加BtnOnClick() { Step(*大秘境难度Int, 1); }
  void 大秘境难度减少BtnOnClick() { Step(*大秘境难度Int, -1); }
  void 小秘境灵石进入按钮OnClick() { ChooseTeam(Ticket::灵石); }
  void 小秘境补天石进入按钮OnClick() { ChooseTeam(Ticket::补天石); }
  void 大秘境进入按钮OnClick() { ChooseTeam(Ticket::秘境令牌); }
  void OpenMiJinDuiHuan();

  void onWake() override;

 private:
  enum class Ticket { 灵石, 补天石, 秘境令牌 };  // the last opens the big realm

  void Step(PrefabsInt& difficulty, int by);
  秘境难度 DifficultyOf(Ticket ticket) const;
  Cost PriceOf(Ticket ticket) const;
  bool MayEnter(Ticket ticket) const;
  void ChooseTeam(Ticket ticket);
  bool Enter(Ticket ticket, const Team& team);

  std::optional<PrefabsInt> 小秘境难度Int, 大秘境难度Int;  // read when it wakes
};
