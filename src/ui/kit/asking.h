// What an action asks before it happens: the price, the player's yes, a video. A plain refusal is TellPlayer("仓库已满").
//
//   if (!PayOrTell(cost)) return;
//   Confirm("提示", "真的要拆掉吗？", {this, &BuildingCanvas::TearDown});
//   AskForVideo({this, &DrawCanvas::DrawAgain});
#pragma once

#include "core/tell_player.h"
#include "data/items/cost.h"

// Both tell the player what he lacks: {0} is the first such item.
bool CanPayOrTell(const Cost& cost, std::string_view refusal = "{0}不足");
bool PayOrTell(const Cost& cost, std::string_view refusal = "{0}不足");

void Confirm(std::string title, std::string hint, Callback<void()> yes, Callback<void()> no = {});

// One at a time: until the video shows, a further tap asks for nothing and gets no answer.
void AskForVideo(Callback<void()> watched, Callback<void()> notWatched = {});
