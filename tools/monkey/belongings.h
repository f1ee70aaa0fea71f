// What a player counts on to find again after a restart: his goods, his people and his buildings, what he has arranged and
// reached, what is under way, and what he is still to be paid or asked. Without what comes or grows by itself.
#pragma once

#include <map>
#include <string>

using Belongings = std::map<std::string, int>;  // how many of each

Belongings TakeStock();                                     // once a scene of the game has loaded
bool Holds(const Belongings& all, const Belongings& part);  // as many at least
