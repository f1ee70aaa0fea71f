// The pools of the three draws as designers write them, and the pity counter that pools of one type share.
#pragma once

#include "data/items/item_so.h"
#include "data/tables/setting_date.h"

class Skill;
enum class 角色品质 : int;
enum class 灵根Type : int;
enum class SkillType : int;

ENUM(抽取类型, 招募, 功法, 服装)
ENUM(池子类型, 常驻, 天道限时1, 天道限时2)
ENUM(SkillPoolType, 功法常驻, 天道功法1)

struct DrawPool {
  std::string 抽池名字;
  bool 是否正在可用 = false;

  virtual ~DrawPool() = default;
  virtual bool HasEnded() const { return false; }
};

// A pool that counts its draws, and may feature somebody for a time.
struct PityPool : DrawPool {
  int 保底次数 = 0;  // 0: no draw is guaranteed
  bool isSpecial = false;
  const Picture* characterNameImage = nullptr;
  角色品质 character品质{};
  灵根Type character灵根{};
  SettingDate StartTime, EndTime;

  virtual std::string GetSaveKey() const = 0;
  int DrawsMade() const;
  void Save(int drawsMade) const;
  bool CheckIsBaoDi(int drawCount) const { return 保底次数 != 0 && drawCount % 保底次数 == 0; }  // the first draw is 1
  int GetBaoDiCount() const;  // draws until the guaranteed one, that one included

  std::string GetTimeInterval(std::string_view caption = "") const;
  bool CheckIsOpen() const;
  bool HasEnded() const override { return isSpecial && !CheckIsOpen(); }
};

struct UpPool : PityPool {
  池子类型 池子类型Type{};
  std::vector<std::string> 特殊角色UpPool;
  const Picture *unitSprite = nullptr, *mainSprite = nullptr, *初始功法类型 = nullptr;
  const ItemSO* 消耗道具 = nullptr;
  FigureData* mainSkeletonDataAsset = nullptr;
  RECORD(UpPool, 抽池名字, 池子类型Type, 是否正在可用, 特殊角色UpPool, 保底次数, unitSprite, 消耗道具,
         mainSkeletonDataAsset, mainSprite, isSpecial, characterNameImage, character品质, character灵根, 初始功法类型,
         StartTime, EndTime)

  std::string GetSaveKey() const override { return toText(池子类型Type); }
};

struct SkillUpPool : PityPool {
  SkillPoolType 池子类型{};
  SkillType 功法概率提升{10};  // 无类别功法: it favours none
  const Picture *iconSprite = nullptr, *backSprite = nullptr, *btnSprite = nullptr, *功法类型Image = nullptr;
  std::vector<Ref<Skill>> addSkill;  // the guaranteed draw is one of these
  RECORD(SkillUpPool, 抽池名字, 是否正在可用, 池子类型, 功法概率提升, iconSprite, backSprite, btnSprite,
         characterNameImage, 保底次数, isSpecial, addSkill, character品质, character灵根, 功法类型Image, StartTime,
         EndTime)

  std::string GetSaveKey() const override { return toText(池子类型); }
};

struct SkinUpPool : DrawPool {
  const Picture* btnSprite = nullptr;
  std::vector<std::string> NoDrawSkinList;  // names of skins, or as players read them
  RECORD(SkinUpPool, 抽池名字, 是否正在可用, btnSprite, NoDrawSkinList)
};

// Who lacks tokens is offered an item, and gets a token with each.
struct BuyItemPrice {
  const ItemSO *itemSo = nullptr, *needItemSo = nullptr, *addItemSo = nullptr;  // sold, paid, the token
  int price = 0;
  RECORD(BuyItemPrice, itemSo, needItemSo, addItemSo, price)
};

class DrawHumanUpPoolSO : public Asset {
  CLASS(DrawHumanUpPoolSO, Asset)
 public:
  std::vector<UpPool> pools;
  std::vector<const ItemSO*> 抽卡道具;
  std::vector<BuyItemPrice> 抽卡道具价格;
};

class DrawSkillUpPoolSO : public Asset {
  CLASS(DrawSkillUpPoolSO, Asset)
 public:
  std::vector<SkillUpPool> pools;
};

class DrawSkinUpPoolSO : public Asset {
  CLASS(DrawSkinUpPoolSO, Asset)
 public:
  std::vector<SkinUpPool> pools;
};
