// How the game's outside services are reached. Keys and addresses lie in "services.json" of the data folder, never in the
// repository; without that file local stand-ins play all of them.
#pragma once

#include <string>

#include "core/game.h"
#include "engine/run/task.h"

// How a stand-in behaves: developers and tests try everything that can go wrong. "late" does what it was asked when
// nobody waits any more.
ENUM(ServiceMood, works, refuses, unreachable, silent, late)

struct ServiceSettings {
  ServiceMood account = ServiceMood::works, online = ServiceMood::works, video = ServiceMood::works;

  std::string clientId, clientToken;  // of the game at the account platform
  std::string giftHost, giftNonce;    // of its gift-code service, "https://…"; empty: the stand-in answers
  std::string onlineHost;             // of the online services, "https://…"
  std::string appId, appSecret;
  std::string adAppId, adAppKey, adPlacement;
  std::string checkInUrl, communityUrl;  // pages that open in the browser
  RECORD(ServiceSettings, account, online, video, clientId, clientToken, giftHost, giftNonce, onlineHost, appId,
         appSecret, adAppId, adAppKey, adPlacement, checkInUrl, communityUrl)

  static ServiceSettings& Get();  // read once in each run
};

// HTTPS, or plain HTTP to this very machine, which tests use.
bool SafeAddress(std::string_view url);

// For the log: so many characters show that it is there, never which one.
std::string Masked(std::string_view secret);

// Does what its mood says before an answer: fails, takes too long, or never comes back.
Task<> Behave(ServiceMood mood);
