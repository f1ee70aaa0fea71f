/*
 * Holds a look as skin names in two layers, the natural parts and the costume over them, and
 * merges them into what is seen. It also picks random plain looks from a figure and writes looks
 * to a compact text and back. Reading checks only the form of that text, not whether any figure
 * has the skins.
 */
#include "disciples/looks/skin_data.h"

#include "core/other_tool.h"
#include "engine/figures/figure_data.h"
#include "world/units/body_animator.h"

namespace {

// The mark may stand anywhere in the name.
bool IsWeddingDress(const std::string& name) { return name.find("xifu") != name.npos; }

}  // namespace

// An unknown key is returned as the caller's own reference, so it has to outlive the result.
const std::string& HumanAnimatorEx::GetCNName(const std::string& key) {
  static const std::pair<std::string, std::string> CNName[] = {
      {Clothes, "衣服"}, {Hair, "头发"}, {Eye, "眼睛"}, {Brow, "眉毛"}};
  for (const auto& [known, name] : CNName)
    if (known == key) return name;
  return key;
}

std::string HumanSkinData::tx() const {
  std::string name = clothes;
  // Replaces every occurrence, stepping over the two letters just put in: "yifu/a_yifu_b" becomes
  // "tx/a_tx_b".
  for (size_t at = 0; (at = name.find("yifu", at)) != name.npos; at += 2) name.replace(at, 4, "tx");
  return name;
}

std::array<std::string, 5> HumanSkinData::AllSkinNames() const { return {brow, hair, eye, clothes, tx()}; }

bool HumanSkinData::IsNullOrEmpty() const { return brow.empty() && hair.empty() && eye.empty() && clothes.empty(); }

// The pointer leads into this object, so writing through it changes the part. Null for a key other
// than the four.
std::string* HumanSkinData::Part(std::string_view key) {
  return key == HumanAnimatorEx::Brow      ? &brow
         : key == HumanAnimatorEx::Hair    ? &hair
         : key == HumanAnimatorEx::Eye     ? &eye
         : key == HumanAnimatorEx::Clothes ? &clothes
                                           : nullptr;
}

// The order has to match FromJson, which goes by position. The name from tx() is left out, since
// it follows from the clothes.
std::string HumanSkinData::ToJson() const { return brow + "|" + hair + "|" + eye + "|" + clothes; }

std::optional<HumanSkinData> HumanSkinData::FromJson(std::string_view text) {
  const auto parts = split(text, '|');
  // Fewer than four parts are refused, further ones ignored.
  if (parts.size() < 4) return std::nullopt;
  HumanSkinData skin;
  skin.brow = parts[0];
  skin.hair = parts[1];
  skin.eye = parts[2];
  skin.clothes = parts[3];
  return skin;
}

HumanSkinData HumanSkinData::Pick(const FigureData& figure, Random& random) {
  const std::string* keys[] = {&HumanAnimatorEx::Brow, &HumanAnimatorEx::Hair, &HumanAnimatorEx::Eye,
                               &HumanAnimatorEx::Clothes};
  std::vector<std::string> parts[std::size(keys)];
  for (const FigureSkin& skin : figure.skins()) {
    if (BodyAnimator::GetStruct(skin.name()).quality != SkinQuality::普通) continue;
    // A skin goes to the first key found anywhere in its name; one that matches none is left out.
    const auto key = std::ranges::find_if(keys, [&](auto* key) { return skin.name().find(*key) != std::string::npos; });
    if (key != std::end(keys)) parts[key - keys].push_back(skin.name());
  }
  HumanSkinData picked;
  // The draws keep a fixed order, so the same seed and figure give the same look. ForeignLooks
  // relies on that.
  picked.brow = OtherTool::RandomPick(parts[0], random);
  picked.hair = OtherTool::RandomPick(parts[1], random);
  picked.eye = OtherTool::RandomPick(parts[2], random);
  picked.clothes = OtherTool::RandomPick(parts[3], random);
  return picked;
}

// Decides part by part: a costume part covers the natural one, and an empty one lets it show.
// Natural hair or clothes of the wedding kind stay visible even under a costume.
HumanSkinData SkinData::Visible() const {
  const HumanSkinData &own = humanSkinData, &worn = OtherSkinData;
  auto over = [](const std::string& worn, const std::string& own) { return worn.empty() ? own : worn; };
  HumanSkinData skin;
  skin.brow = over(worn.brow, own.brow);
  skin.eye = over(worn.eye, own.eye);
  skin.hair = IsWeddingDress(own.hair) ? own.hair : over(worn.hair, own.hair);
  skin.clothes = IsWeddingDress(own.clothes) ? own.clothes : over(worn.clothes, own.clothes);
  return skin;
}

std::string SkinData::ToString() const {
  return format("{0}: {1} {2},{3}", nameOf(bodyType), OtherTool::ListToString(humanSkinData.AllSkinNames(), " , "),
                OtherTool::ListToString(OtherSkinData.AllSkinNames(), " , "), head);
}

// Three fields, each closed by a semicolon, such as "Man;b|h|e|c;|||;" for somebody without a
// costume. Head and animal looks are not written, so they have their defaults after reading.
std::string SkinData::ToJson() const {
  return std::string(nameOf(bodyType)) + ";" + humanSkinData.ToJson() + ";" + OtherSkinData.ToJson() + ";";
}

std::optional<SkinData> SkinData::FromJson(std::string_view text) {
  const auto pieces = split(text, ';');
  if (pieces.size() < 3) return std::nullopt;
  const auto bodyType = enumNamed<BodyType>(pieces[0]);
  const auto own = HumanSkinData::FromJson(pieces[1]), worn = HumanSkinData::FromJson(pieces[2]);
  // One bad field rejects the whole text; a partly read look is not returned.
  if (!bodyType || !own || !worn) return std::nullopt;
  SkinData skin;
  skin.bodyType = *bodyType;
  skin.humanSkinData = *own;
  skin.OtherSkinData = *worn;
  return skin;
}
