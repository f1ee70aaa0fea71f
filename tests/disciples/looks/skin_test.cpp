/*
 * Checks how skin names are parsed, how a disciple's look is turned into one line of text and
 * back, and which skins the animator is finally given. A look holds natural parts and costumes:
 * SkinData carries both, BodyAnimator::GetSkinData merges them for the front or back figure, and
 * the prefab manager supplies the assets in which those skins are looked up. The tests compare
 * complete lists, so the order of the parts counts as well as their choice.
 */
#include <map>

#include "data/tables/prefab_manager.h"
#include "disciples/looks/skeleton_data_asset_so.h"
#include "disciples/looks/skin_data.h"
#include "engine/base/random.h"
#include "engine/figures/figure_data.h"
#include "engine/testing/driver.h"
#include "world/units/body_animator.h"

namespace {

// Parsing keeps each field read before the failure. For "toufa/gg_1_9_toufa_1" the file number 1
// and "gg" survive, but the bad quality 9 ends the reading, so Number stays 0 although the text
// ends in 1.
TEST(SkinStruct, KeepsWhatItCouldReadOfAName) {
  struct {
    const char* name;
    SkinStruct skin;
    const char* error;  // none: nullptr
  } cases[] = {
      {"toufa/gg_1_1_toufa_12", {"", 1, "gg", SkinQuality::普通, 12, "toufa"}, nullptr},
      {"yifu/素女_1_3_yifu_1", {"", 1, "素女", SkinQuality::超级稀有, 1, "yifu"}, nullptr},
      {"default", {"", 1, "", SkinQuality{}, 0, ""}, nullptr},
      {"xifu/mm_1_1_xifu", {"", 1, "mm", SkinQuality::普通, 0, "xifu"}, "编号无效 xifu"},
      {"meim/mei_1", {"", 0, "", SkinQuality{}, 0, "meim"}, "皮肤信息格式不完整 mei_1"},
      {"toufa/gg_1_9_toufa_1", {"", 1, "gg", SkinQuality{}, 0, "toufa"}, "品质值无效 9"},
      {"hat", {}, "皮肤名字格式不正确 hat"},
  };
  Driver game;
  for (const auto& c : cases) {
    game.clearLog();
    if (c.error) game.expectError(c.error);
    const SkinStruct skin = SkinStruct::Get(c.name);
    // The table leaves skinName empty, because the full name is expected back even when parsing
    // fails.
    EXPECT_EQ(skin.skinName, c.name);
    EXPECT_EQ(std::tie(skin.文件编号, skin.性别Str, skin.quality, skin.Number, skin.部位),
              std::tie(c.skin.文件编号, c.skin.性别Str, c.skin.quality, c.skin.Number, c.skin.部位))
        << c.name;
    // A name must log exactly when an error is listed for it, so "default" has to pass silently
    // despite its missing parts.
    EXPECT_EQ(game.log().empty(), !c.error) << c.name;
    EXPECT_TRUE(!c.error || game.logged("解析皮肤名字时出错: " + std::string(c.name) + "  " + c.error));
  }
}

SkinData Woman() {
  SkinData skin;
  skin.bodyType = BodyType::Woman;
  skin.humanSkinData = {"meim/mm_1_1_meim_5", "toufa/mm_1_1_toufa_6", "yanj/mm_1_1_yanj_3", "yifu/mm_1_1_yifu_1"};
  return skin;
}

TEST(SkinData, TravelsAsOneLine) {
  // Three fields end or are split by semicolons: body type, four natural parts, four costume
  // parts. What follows the last semicolon is the head, empty by default.
  EXPECT_EQ(SkinData().ToJson(), "Man;|||;|||;");
  SkinData skin = Woman();
  EXPECT_EQ(skin.ToJson(), "Woman;meim/mm_1_1_meim_5|toufa/mm_1_1_toufa_6|yanj/mm_1_1_yanj_3|yifu/mm_1_1_yifu_1;|||;");
  skin.OtherSkinData.hair = "toufa/mm_1_2_toufa_1";
  skin.head = "else";
  const auto back = SkinData::FromJson(skin.ToJson());
  ASSERT_TRUE(back);
  EXPECT_EQ(back->ToJson(), skin.ToJson());
  EXPECT_EQ(back->head, SkinData::hasHead);

  // Each text breaks one rule: too few fields, a body type in the wrong case or given as a number,
  // or a part list that doesn't have exactly four entries.
  for (const char* text : {"", "Woman", "Woman;|||", "woman;|||;|||;", "7;|||;|||;", "Man;||;|||;", "Man;|||;a|b;"})
    EXPECT_FALSE(SkinData::FromJson(text)) << text;
}

// Whatever the game rolls arrives at other players as it left, and both figures have all of it.
TEST(SkinData, RolledLooksAreCompleteFromBothSidesAndSurviveTheJourney) {
  Driver game;
  Random random(7);
  for (int i = 0; i < 40; ++i) {
    SkinData skin;
    // Odd rounds roll a woman and even ones a man, twenty of each, from a fixed seed so that a
    // failure can be repeated.
    skin.bodyType = i % 2 ? BodyType::Woman : BodyType::Man;
    skin.humanSkinData =
        HumanSkinData::Pick(*PrefabManager::skeletonDataAssetSo().GetAsset(skin.bodyType, true), random);
    const auto back = SkinData::FromJson(skin.ToJson());
    ASSERT_TRUE(back);
    EXPECT_EQ(back->ToJson(), skin.ToJson());
    for (bool front : {true, false}) {
      const auto parts = BodyAnimator::GetSkinData(*back, front);
      // Four body parts plus the head make five; a roll that left one part empty would show up
      // here.
      EXPECT_EQ(parts.size(), 5u) << skin.ToJson();
      for (const auto& [asset, name] : parts) EXPECT_TRUE(asset && asset->skin(name)) << name;
    }
  }
}

// Writes the skins in drawing-list order as "name@asset", with "-" for a missing asset, so one
// string comparison covers names, figure and order.
std::string Names(const SkeletonAnimator::Skins& skins) {
  std::string names;
  for (const auto& [asset, name] : skins) names += name + "@" + (asset ? asset->assetName() : "-") + " ";
  return names;
}

TEST(SkinData, CostumesCoverNaturalPartsButNoWeddingDress) {
  Driver game;
  SkinData skin = Woman();
  const std::string end = "tou/tou_y@woman_front ";
  EXPECT_EQ(Names(BodyAnimator::GetSkinData(skin, true)),
            "toufa/mm_1_1_toufa_6@woman_front meim/mm_1_1_meim_5@woman_front yanj/mm_1_1_yanj_3@woman_front "
            "yifu/mm_1_1_yifu_1@woman_front " +
                end);

  // With costumes of the highest quality comes their shine, if the figure has one.
  skin.OtherSkinData = {"", "toufa/mm_1_2_toufa_1", "", "yifu/mm_1_4_yifu_1"};
  // Hair and clothes are replaced, while brows and eyes without a costume stay natural. The
  // clothes have quality 4, which adds the matching "tx" skin between clothes and head.
  EXPECT_EQ(Names(BodyAnimator::GetSkinData(skin, true)),
            "toufa/mm_1_2_toufa_1@woman_front meim/mm_1_1_meim_5@woman_front yanj/mm_1_1_yanj_3@woman_front "
            "yifu/mm_1_4_yifu_1@woman_front tx/mm_1_4_tx_1@woman_front " +
                end);

  // Natural "xifu" skins win over the hair and clothes costumes, yet the eye costume still
  // replaces the natural eyes.
  skin.humanSkinData.hair = "xifu/mm_1_1_xifa_1", skin.humanSkinData.clothes = "xifu/mm_1_1_xifu";
  skin.OtherSkinData.eye = "yanj/mm_1_2_yanj_1", skin.OtherSkinData.clothes = "yifu/mm_1_2_yifu_1";
  EXPECT_EQ(Names(BodyAnimator::GetSkinData(skin, false)),
            "xifu/mm_1_1_xifa_1@woman_back meim/mm_1_1_meim_5@woman_back yanj/mm_1_2_yanj_1@woman_back "
            "xifu/mm_1_1_xifu@woman_back tou/tou_y@woman_back ");
}

// A skin names its special disciple, and the name may come from another player.
TEST(SkeletonDataAssetSO, FindsSpecialDisciplesAmongOurTemplatesOnly) {
  Driver game;
  // The second part of the name picks the asset: 素女 has her own, gg falls back to the man's. Other
  // names, including one that contains a path, must give null and not some loaded file.
  const std::pair<const char*, const char*> cases[] = {{"yifu/素女_1_1_yifu_1", "素女_back"},
                                                       {"yifu/gg_1_1_yifu_1", "man_back"},
                                                       {"yifu/野猪_1_1_yifu_1", ""},
                                                       {"yifu/../Skill/火球术_1_1_yifu_1", ""},
                                                       {"yifu/nobody_1_1_yifu_1", ""}};
  for (auto [name, wanted] : cases) {
    const FigureData* found = PrefabManager::skeletonDataAssetSo().GetAsset(SkinStruct::Get(name, false), false);
    EXPECT_EQ(found ? found->assetName() : "", wanted) << name;
  }
}

}  // namespace
