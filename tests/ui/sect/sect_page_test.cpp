/*
 * Plays through the sect's page and the window that names the sect, and compares what they show
 * with the record behind them. A new name travels from the input field through a question, and on
 * the page through a video as well, before it reaches the record; each stage can be broken off,
 * and the old name must then stand. Other tests change reputation or prosperity from outside and
 * expect the HUD or the open page to follow. A restart at the end of a test shows that a value was
 * saved and not merely displayed.
 */
#include "audio/sound_manager.h"
#include "data/items/player_item_data.h"
#include "data/saves/count_time_system.h"
#include "disciples/character_data.h"
#include "economy/events/windows/gift_code_canvas.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/slider.h"
#include "sect/kingdom_manager.h"
#include "sect_at_hand.h"
#include "services/sdk_manager.h"
#include "services/service_settings.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/sect/sheng_wang_canvas.h"
#include "ui/sect/zong_men_ming_zi_canvas.h"

namespace {

// Gives the live record, which tests read and also write to set the stage. Ask for it again after
// a restart or a change of scene, since the record may have been read anew by then.
KingdomMangerData& Sect() { return KingdomManager::singleton()->kingdomMgrData; }

ShengWangCanvas& OpenPage(SectAtHand& game) {
  game.Tap(game.hud().playerSkeleton);
  return *ShengWangCanvas::singleton();
}

// Types into the field that is being edited, so the caller has to open it first. The old text is
// cleared because typing adds to it, and the frame lets the letters arrive before Return ends the
// edit.
void Write(SectAtHand& game, InputField& field, const char* name) {
  field.set("");
  game.type(name);
  game.frame();
  game.key("Return");
  game.Settle();
}

}  // namespace

TEST(SectPage, RenamesAfterAVideo) {
  SectAtHand game;
  // The videos come from this service, so it has to be ready before the first rename.
  SDKManager::singleton()->Init();
  auto& card = *OpenPage(game).getBelow<GamePlayerDetailsPanel>();
  game.Look("page");
  const auto rename = [&](Object& button, InputField& field, const char* name) {
    game.Tap(button);
    Write(game, field, name);
    game.Tap("GeneralSelectCanvas/root/框/按钮/确定");
    game.WatchVideo();
  };
  // Saying no to the question brings the rename button back, and nothing is stored.
  game.Tap(card.KingDomReNameBtn);
  game.Look("page_rename");
  Write(game, *card.KingDomRenameInput, "算了");
  game.Tap("取消");
  EXPECT_TRUE(card.KingDomReNameBtn->active());

  // The name the sect already has is accepted without a word, while a blank, narrow or wide, is
  // refused. None of them gets as far as the question.
  for (const auto& [typed, refusal] : {std::pair{"新宗", ""}, {" ", "请输入名字"}, {"　", "请输入名字"}}) {
    game.Tap(card.KingDomReNameBtn);
    Write(game, *card.KingDomRenameInput, typed);
    EXPECT_EQ(game.TakeTold(), refusal);
    EXPECT_FALSE(game.find("GeneralSelectCanvas")) << "nobody watches a video for that";
  }
  // The field takes four characters, so the fifth of 天下第一宗 is lost.
  rename(*card.KingDomReNameBtn, *card.KingDomRenameInput, "天下第一宗");
  EXPECT_EQ(card.宗门名->text, "天下第一") << "no more can be typed";
  rename(*card.KingDomReNameBtn, *card.KingDomRenameInput, "天下一宗");
  rename(*card.ReNameBtn, *card.RenameInput, "云游子");
  EXPECT_EQ(card.bodyName->text, "云游子");
  EXPECT_EQ(game.hud().playerName->text, "云游子");
  game.Restart();
  EXPECT_EQ(Sect().kingdomName, "天下一宗");
  EXPECT_EQ(Sect().monsterData->BodyName, "云游子");
}

TEST(SectPage, ANameLeftAsItIsCostsNoVideo) {
  SectAtHand game;
  Sect().kingdomName = "青云 ";  // the last blank was one too many for the input method
  auto& card = *OpenPage(game).getBelow<GamePlayerDetailsPanel>();
  game.Tap(card.KingDomReNameBtn);
  game.key("Return");
  game.Settle();
  EXPECT_TRUE(card.KingDomReNameBtn->active());
  EXPECT_FALSE(game.find("GeneralSelectCanvas"));

  // The edit before stored nothing, so the record still ends in a blank. 青云 without it differs
  // from that and counts as a new name.
  game.Tap(card.KingDomReNameBtn);
  Write(game, *card.KingDomRenameInput, "青云");
  EXPECT_TRUE(game.find("GeneralSelectCanvas")) << "he may be rid of the blank";
}

TEST(SectPage, AVideoCutShortOrTheBackKeyKeepsTheName) {
  SectAtHand game;
  SDKManager::singleton()->Init();
  auto& card = *OpenPage(game).getBelow<GamePlayerDetailsPanel>();
  game.Tap(card.KingDomReNameBtn);
  Write(game, *card.KingDomRenameInput, "半途");
  game.Tap("GeneralSelectCanvas/root/框/按钮/确定");
  // The video is broken off at once: the name is not stored, but the field stays open so that he
  // can try again or give up with the back key.
  game.WatchVideo(0);
  EXPECT_TRUE(card.KingDomRenameInput->object().active());
  game.Tap(card.KingDomRenameInput);
  game.key("Escape");
  game.Settle();
  EXPECT_TRUE(card.KingDomReNameBtn->active());
  EXPECT_EQ(Sect().kingdomName, "新宗");
}

TEST(SectPage, ShowsReputationWonElsewhereAndLeadsToTheGiftCodes) {
  SectAtHand game;
  game.Visit("Start");
  // The reputation is won while the main scene is gone, so it must be in the record when that
  // scene is entered again.
  PlayerItemData::AddCount("声望", 3);
  game.EnterMain();
  game.Settle();
  EXPECT_EQ(Sect().声望.exp, 3);
  PlayerItemData::AddCount("声望", Sect().声望.maxExp() / 2);
  // Half a level comes on top of the 3 he has. If a level took 100, that would be 53, a bar of
  // 0.53, so anything below 0.49 means the HUD missed the change.
  EXPECT_GT(game.hud().宗门声望经验Amount->amount, 0.49f);  // the HUD hears the record that was read anew
  EXPECT_GT(OpenPage(game).getBelow<GamePlayerDetailsPanel>()->shengWangAmount->amount, 0);
  game.Tap("兑换码");
  EXPECT_TRUE(IsOpen<DuiHuanMaCanvas>());
  game.Look("gift_code");
}

TEST(SectPage, SlidersSetTheVolumesAndLinksNeedAnAddress) {
  SectAtHand game;
  ShengWangCanvas& page = OpenPage(game);
  // A tap in the middle of the slider sets it to about one half. The other volume must stay at 1.
  game.Tap(page.音乐滑块);
  EXPECT_NEAR(SoundManager::singleton()->musicVolume.value, 0.5, 0.05);
  EXPECT_EQ(SoundManager::singleton()->soundVolume.value, 1);
  const Object& links = *page.object().find("root/框/宗主/按钮");
  // Without an address the two buttons are hidden.
  EXPECT_FALSE(links.find("签到")->active() || links.find("社区")->active());

  ServiceSettings::Get().checkInUrl = ServiceSettings::Get().communityUrl = "file:///etc/passwd";
  // The buttons are set up again when the page is shown, so the new addresses count from here.
  page.Show();
  game.run(0.1);
  game.Tap("平台签到");
  EXPECT_TRUE(CountTimeSystem::GetBool("Tap签到", TimeType::永久));
  // Clears the log so that the line looked for can only come from the tap on the second link.
  game.clearLog();
  game.Tap("玩家社区");
  EXPECT_TRUE(game.logged("打不开这个网址"));
}

TEST(SectPage, TheLadderOfProsperityBeginsWhereSomethingWaits) {
  SectAtHand game;
  constexpr int last = 14;
  Sect().宗门繁荣度 = KingdomManager::繁荣度奖励领取所需经验(last);
  // Rungs 0 to 13 are claimed and the prosperity just reaches rung 14. Its button can be tapped
  // without scrolling only if the ladder opens there.
  for (int rung = 0; rung < last; ++rung) Sect().已经领取奖励的繁荣度.push_back(rung);
  game.Tap(OpenPage(game).root()->find("框/页签/繁荣度"));
  game.Look("ladder_late");
  game.Tap(ShengWangCanvas::singleton()->getBelow<GameFanRongDuPanel>()->units[last]->领取按钮);
  EXPECT_EQ(game.TakeReward(), "繁荣度奖励");
}

TEST(SectPage, ARungOfProsperityIsClaimedOnce) {
  SectAtHand game;
  // Ten short of rung 1, so the 10 added below reach it exactly: the needed amount itself is
  // enough, and rung 2 stays shut.
  Sect().宗门繁荣度 = KingdomManager::繁荣度奖励领取所需经验(1) - 10;
  ShengWangCanvas& page = OpenPage(game);
  game.Tap(page.root()->find("框/页签/繁荣度"));
  const auto& rungs = page.getBelow<GameFanRongDuPanel>()->units;
  EXPECT_FALSE(rungs.at(1)->领取->active());
  KingdomManager::singleton()->添加宗门繁荣度(10, true);  // the sect goes on behind the page
  EXPECT_TRUE(rungs.at(1)->领取->active());
  EXPECT_FALSE(rungs.at(2)->领取->active());

  const 繁荣度奖励& reward = KingdomManager::singleton()->繁荣度单例数据->繁荣度奖励列表[0];
  const int before = Held(reward.奖励材料->Name);
  game.Tap(rungs[0]->领取按钮);
  game.run(2, 0.05);
  game.Look("prosperity_reward");
  game.Tap(AwardItemsCanvas::singleton()->Mask);
  // The second tap on a claimed rung must add nothing, so the bag grows by one reward and the rung
  // is covered.
  game.Tap(rungs[0]->领取按钮);
  EXPECT_EQ(Held(reward.奖励材料->Name), before + reward.奖励材料数量);
  EXPECT_TRUE(rungs[0]->领取遮罩->active());

  int bubbles = 0;
  // Counts the sounds, one for each bubble. Opening the one on the right must also close the one
  // on the left.
  SoundManager::OnPlaySound.add(&game, [&](AudioSource*) { ++bubbles; });
  game.Tap(rungs[2]->leftImage);
  EXPECT_TRUE(page.详情->active());
  game.Look("prosperity");
  game.Tap(rungs[3]->rightImage);
  EXPECT_TRUE(page.详情反->active() && !page.详情->active());
  EXPECT_EQ(bubbles, 2) << "each is heard";
  game.Look("prosperity_bonus");
  game.Tap(rungs[0]->领取需要分数);
  EXPECT_FALSE(page.详情反->active());
}

TEST(SectNaming, StoresTheNameOnlyOnceItIsConfirmed) {
  SectAtHand game;
  int named = 0;
  ZongMenMingZiCanvas::Present(CanvasType::PopUpPanel, Sect().kingdomName, Callback<void()>{&game, [&] { ++named; }});
  game.Settle();
  InputField& field = *ZongMenMingZiCanvas::singleton()->zongmenName;
  // A lone blank is not taken as a name; the field goes back to the one the sect has.
  field.set(" ");
  game.Tap("确定");
  EXPECT_EQ(field.value(), "新宗");
  game.Tap("取消");
  game.tap(game.place(game.at("笔")));
  EXPECT_TRUE(field.editing()) << "the brush hangs over the edge of the board";
  // Five characters are typed and four are kept, which is the name found after the restart.
  Write(game, field, "青云剑宗门");
  game.Look("naming");
  game.Tap("确定");
  game.Look("naming_question");
  game.Tap("取消");
  EXPECT_EQ(Sect().kingdomName, "新宗");
  // The text is still in the field after the refusal, so confirming again is enough. Only the yes
  // to the question stores it, calls back once and closes the window.
  game.Tap("确定");
  game.Tap("GeneralSelectCanvas/root/框/按钮/确定");
  EXPECT_EQ(named, 1);
  EXPECT_FALSE(IsOpen<ZongMenMingZiCanvas>());
  game.Restart();
  EXPECT_EQ(Sect().kingdomName, "青云剑宗");
}
