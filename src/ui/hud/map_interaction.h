// What the player's finger is busy with on the sect map. A new interaction begins only from None, so whatever a tap has
// opened ends it when it closes:
//
//   void DwellingCanvas::Close(bool byManager) { MapInteraction::End(InterationType::Buildinginteraction); ... }
#pragma once

enum class InterationType {
  None,
  OnlyMouseDownHasBuilding,  // pressed on a building: a tap, a hold or a drag will follow
  Buildinginteraction,       // its window is opening, or open
  Building,                  // one is being placed or moved
  OnlyMouseDownHasBody,      // pressed on a disciple, or he was tapped
  OtherInteraction,          // pressed on one of the things below, or it has taken the tap
};

struct MapInteraction {
  static InterationType interationType();
  static bool Is(InterationType type) { return interationType() == type; }
  // From Buildinginteraction to None the camera goes back to its usual size.
  static void Set(InterationType type);
  static void End(InterationType type);  // None, if it is this one that is going on
};

// A second base for components that answer a tap on the collider of their own object.
class OtherInteraction {
 public:
  virtual bool EnterInteraction() = 0;  // true when it takes the tap

 protected:
  ~OtherInteraction() = default;
};
