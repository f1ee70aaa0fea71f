// The short form in which templates dress a disciple: "mm 4 3.2 5 5" is a woman with hair 4, clothes 2 of quality 3, eyes 5
// and brows 5.
#include "disciples/looks/skin_data.h"
#include "engine/figures/figure.h"

namespace {

std::vector<std::string> ReadOutfit(std::string_view text) {
  const auto words = split(text, ' ');
  if (words.size() < 2 || (words[0] != "gg" && words[0] != "mm")) return {};
  const std::string* parts[] = {&HumanAnimatorEx::Hair, &HumanAnimatorEx::Clothes, &HumanAnimatorEx::Eye,
                                &HumanAnimatorEx::Brow};
  std::vector<std::string> names;
  for (size_t i = 1; i < words.size() && i <= std::size(parts); ++i) {
    const size_t dot = words[i].find('.');
    const auto quality = dot == words[i].npos ? "1" : words[i].substr(0, dot);
    names.push_back(format("{0}/{1}_1_{2}_{0}_{3}", *parts[i - 1], words[0], quality, words[i].substr(dot + 1)));
  }
  names.push_back(SkinData::hasHead);
  return names;
}

[[maybe_unused]] const int outfits = Figure::readOutfits(ReadOutfit);

}  // namespace
