// What the player can make of a full friendship.
#pragma once

class CharacterData;

namespace Bonds {

// Two men or two women swear an oath at once. True for a couple that may go on to the marriage hall; else it tells why not.
bool Associate(const CharacterData& first, const CharacterData& second);
void HideRedDot(const CharacterData& first, const CharacterData& second);  // no red dot for it any more

}  // namespace Bonds
