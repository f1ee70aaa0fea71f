// The first hour, step by step, and the guides of later features. GameProcessManager starts each step and hands it `done`,
// whose owner is also the owner of all that the step begins. See docs/story.md.
#pragma once

#include "core/game.h"

class OverlayTile;

struct Course {
  using Done = Callback<void()>;

  // course_opening.cpp: from the first words to the first ten disciples
  static void Course1(Done done);
  static void OpenLoft();
  static void Course2(Done done);
  static void Course2Animation(Done done);
  static void Course3(Done done);
  static void Course3ListenEnd(Done done);
  static void Course4(Done done);
  static void Course4ListenEnd(Done done);
  static void Course5(Done done);
  static void Course5ListenEnd(Done done);
  static void Course6(Done done);
  static void Course7(Done done);
  static void GiveSpeedUpStones();  // once

  // course_buildings.cpp: those that ask for a building
  static void Course8(Done done);
  static void Course10(Done done);
  static void Course13(Done done);
  static void Course15(Done done);
  static void ResumeKitchenTalk(Done done);  // who never hears it lets his disciples starve
  static void Course16(Done done);
  static void Course17(Done done);
  static void Course18(Done done);
  static void Course21(Done done);
  static void Course22(Done done);

  // course_chores.cpp: harvests, research, moods, land and pills
  static void Course9(Done done);
  static void Course11(Done done);
  static void Course12(Done done);
  static void Course14(Done done);
  static void Course16Listener(Done done);
  static void Course19(Done done);
  static void Course20(Done done);
  static void Course23(Done done);
  // False while wasteland covers one of the two cells on the way to the wilds; `overlayTile` is then that one.
  static bool 检测是否清理了目标地块(std::shared_ptr<OverlayTile>& overlayTile);

  // course_world.cpp: the first trip, the library, and what the guardian stone's levels bring
  static void Course24(Done done);
  static void Course接建造藏经阁(Done done);
  static void Course25(Done done);
  static void ResumeSkillLesson();  // it is owed for as long as the library's reward is unclaimed
  static void Course服装抽取();
  static void ResumeCostumeGuide();  // it is owed until a reward begins it
  static void Course26();
  static void Course仙门大会();
  static void Course修行之塔();
  static void Course秘境();

  // Pays a mission whose target is gone already, without a popup. It counts as claimed then; one that was pays nothing.
  static void CompleteMission(int index, int level);
};
