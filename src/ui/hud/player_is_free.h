// For what opens by itself: rewards, births, events, reminders.
#pragma once

// The sect has loaded, nobody speaks or marries, the HUD shows alone, no window or building was asked for, no finger is down,
// no toast or mission is to be read.
bool PlayerIsFree();

// When the view arrives at a building: he has asked for a window meanwhile, which that of the building would cover.
// Whoever speaks may have sent him there.
bool PlayerHasTurnedAway();
