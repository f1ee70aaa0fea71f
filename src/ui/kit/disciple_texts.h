// What several windows say of a disciple, in the same words.
#pragma once

#include <string>

class CharacterData;
struct Stage;
struct 宗门职位;

std::string StageText(const Stage& stage);  // realm and level
// What the post does and, with a holder, how much he makes of it.
std::string PostText(const 宗门职位& post, const CharacterData* holder);
