// How a disciple, a sect master or an animal looks: the natural parts, and the costume worn over them.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "disciples/looks/skin_struct.h"

// Keys of the parts, as skin names begin.
namespace HumanAnimatorEx {
inline const std::string Brow = "meim", Hair = "toufa", Eye = "yanj", Clothes = "yifu";
const std::string& GetCNName(const std::string& key);  // "头发"; the key itself when it has none
}  // namespace HumanAnimatorEx

struct HumanSkinData {
  std::string brow, hair, eye, clothes;
  RECORD(HumanSkinData, brow, hair, eye, clothes)

  std::string tx() const;                           // the shine that belongs to the clothes
  std::array<std::string, 5> AllSkinNames() const;  // brow, hair, eye, clothes, tx; what is missing stays empty
  bool IsNullOrEmpty() const;
  std::string* Part(std::string_view key);  // of one of the four keys, else none

  std::string ToJson() const;
  static std::optional<HumanSkinData> FromJson(std::string_view text);

  // One ordinary part of each kind, out of those that a figure has.
  static HumanSkinData Pick(const FigureData& figure, Random& random);
};

struct AnimalSkinData {
  std::string skinName;
  RECORD(AnimalSkinData, skinName)
};

struct SkinData {
  static inline const std::string hasHead = "tou/tou_y";

  BodyType bodyType = BodyType::Man;
  HumanSkinData humanSkinData;  // natural
  HumanSkinData OtherSkinData;  // worn
  std::string head = hasHead;
  AnimalSkinData animalSkinData;
  RECORD(SkinData, bodyType, humanSkinData, OtherSkinData, animalSkinData)
  static constexpr int unlistedFields = 1;  // the head

  BodyType GetBodyType() const { return bodyType; }
  void SetBodyType(BodyType type) { bodyType = type; }
  bool IsHuman() const { return bodyType != BodyType::Animal; }
  bool IsAnimal() const { return bodyType == BodyType::Animal; }
  bool IsSpecialHuman() const { return bodyType == BodyType::SpecialMan || bodyType == BodyType::SpecialWoman; }
  bool IsMan() const { return bodyType == BodyType::Man || bodyType == BodyType::SpecialMan; }
  bool IsWoman() const { return bodyType == BodyType::Woman || bodyType == BodyType::SpecialWoman; }
  std::string ToString() const;

  // The parts that show: a costume covers what is natural, except a wedding dress. Without the shine and the head.
  HumanSkinData Visible() const;

  // One line that other players can be sent. What comes back from them is checked: none when it is malformed.
  std::string ToJson() const;
  static std::optional<SkinData> FromJson(std::string_view text);
};
