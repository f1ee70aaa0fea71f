// 喜阁, where two disciples marry. They are a couple at once; the ceremony is a show by two figures in their likeness.
#pragma once

#include "buildings/halls/one_of_a_kind.h"
#include "buildings/simple_buildings.h"

class Body;
class CharacterData;

class XiGe : public OneOfAKind<XiGe, DefaultSpecialBuilding> {
  CLASS(XiGe, DefaultSpecialBuilding)
 public:
  using Path = std::vector<Ref<Object>>;  // start, meeting, bow, altar

  Path leftPoint, rightPoint;
  Ref<Object> center;  // the camera looks here
  std::vector<Ref<Object>> 观众位置;

  std::vector<Ref<Body>> bodys;  // the two figures; empty between ceremonies
  static inline Event<void()> mOnCeremonyEnd;

  void Marriage(const CharacterData& left, const CharacterData& right);

  bool EnterInteraction() override { return OpenWindow(); }
  void onDisable() override;

 private:
  Body* AddFigure(const CharacterData& disciple, const Path& path, bool isLeft);
  Routine Ceremony();
  Routine Perform(Ref<Body> figure, Path path, bool isLeft);
  void RemoveFigures();
  void DestroyFigures();

  RoutineHandle ceremony_, leftPart_;
};
