/*
 * Builds the sentences about a disciple's stage and sect post that several windows share, reading
 * stage, post and holder and changing nothing.
 */
#include "ui/kit/disciple_texts.h"

#include "core/text_utils.h"
#include "disciples/character_data.h"
#include "sect/sect_basilica_system.h"

std::string StageText(const Stage& stage) { return stage.StageStr() + stage.LevelStr(); }

std::string PostText(const 宗门职位& post, const CharacterData* holder) {
  const std::string share = TextUtils::ToStringFormatAsPercentage(post.根据自己对应的属性提供宗门加成属性的百分比);
  const std::string description = format(post.职位详情描述, share);
  if (!holder) return description;

  const float bonus = post.Bonus(*holder);
  // Properties from 生产速度 onwards in the enum are rates and show as percentages, so a new one has
  // to stand on its proper side.
  const bool isRate = post.提供给宗门加成的属性 >= PropertyType::生产速度;
  const std::string amount =
      isRate ? TextUtils::ToStringFormatAsPercentage(bonus) : TextUtils::ToStringFormat(bonus, "F");
  return description + format("({0}{1}{2})", post.特定工作建筑, post.提供给宗门加成的属性, amount);
}
