// For what opens by itself: rewards, births, events, reminders.
#pragma once

// The sect has loaded, nobody speaks or marries, the HUD shows alone, no window or building was asked for, no finger is down,
// no toast or mission is to be read.
bool PlayerIsFree();
