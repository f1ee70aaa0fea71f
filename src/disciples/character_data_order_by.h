// Lists of disciples in the order that a window asks for, and the one number that says how strong somebody is.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/game.h"

class CharacterData;

ENUM(排序类型, 默认, 境界, 品质, 灵根, 武器, 战力, 不排序)

namespace CharacterDataOrderBy {

using List = std::vector<std::shared_ptr<CharacterData>>;

// The highest first; equals keep their order.
List Sort(const List& characterData, 排序类型 type);

// Of the disciple as such: neither posts nor relations nor buffs count.
int 角色战斗力(const CharacterData& characterData);
std::string 角色战斗力Str(const CharacterData& characterData);

}  // namespace CharacterDataOrderBy
