// Looks that another player sent, made fit to be shown: only parts that this game has, each in its place and on a body that
// it fits.
#pragma once

#include "disciples/looks/skin_data.h"

namespace ForeignLooks {

// An unknown costume is taken off, an unknown natural part becomes a plain one. False for a beast, and for a special
// disciple whom `bodyName` does not name.
bool Mend(SkinData& skin, std::string_view bodyName = {});
std::optional<SkinData> Read(std::string_view text);  // a master, from SkinData::ToJson

}  // namespace ForeignLooks
