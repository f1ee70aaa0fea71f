// The pictures that stand for things in every window. Each is none for what the game does not have.
#pragma once

#include <span>
#include <string_view>

#include "core/game.h"

class CharacterData;

const Picture* ItemIcon(std::string_view itemName);
const Picture* RootIcon(const CharacterData& disciple);                                         // his 灵根
const Picture* MoodFace(const CharacterData& disciple, std::span<const Picture* const> faces);  // from low to high
