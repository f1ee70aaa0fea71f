// Whether hooks for testing may act: `if (!developerBuild) return;`. Only the build type "Dev" has them.
#pragma once

#ifdef PLAYER_BUILD
inline constexpr bool developerBuild = false;
#else
inline constexpr bool developerBuild = true;
#endif
