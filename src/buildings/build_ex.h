// Work that is not done frame by frame: the time away, and the beats of the drum.
#pragma once

class Building;
struct LockWorkData;
class WorkingBuildingSpace;

struct BuildEx {
  // Sends each recorded disciple back to his slot and credits the seconds at his rates. That may take a few frames, so
  // it saves by itself and always answers false.
  static bool ApplyOfflineEarnings(Building& build, double offlineSeconds);

  // Sends those who were posted at the former level to the new one, unless they have left or have another post by now.
  static void Reinstate(Building& build, const LockWorkData& former);

  // Only staffed workshops and sites follow the drum.
  static bool CanJumpingWork(const WorkingBuildingSpace* space);
  static void WorkSpacesSpeedUp(int count, WorkingBuildingSpace* space);
};
