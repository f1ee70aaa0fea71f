// 喜阁: a disciple in the left window, a friend at full favour in the right one, and the question whether they marry.
#pragma once

#include "ui/buildings/building_window.h"
#include "ui/disciples/disciple_choice.h"

class XiGeCanvas : public SingleBuildingWindow<XiGeCanvas> {
  CLASS(XiGeCanvas, BuildingWindow)
 public:
  Ref<Rect> frame;
  Ref<AlphaGroup> group;  // all that lies on the frame
  Ref<Object> left, right, 二级确认, leftAnim, rightAnim;
  Ref<Text> titleText;

  DiscipleRecord leftCharacter, rightCharacter;

  void Show(DiscipleRecord leftCharacterData = nullptr, DiscipleRecord rightCharacterData = nullptr);
  void Refresh() override;  // who is gone, or has sworn brotherhood on his page, leaves his place
  static void SetHuman(Widget unit, const CharacterData* humanBody);
  static DiscipleList CanAddLeftHuman();
  static DiscipleList PartnersOf(const CharacterData& disciple);

  void LeftOnClick();
  void RightOnClick();
  void OpenReconfirmOnClick();
  void ReconfirmPanelClose();
  void Marriage();

  void OpenAnim(Callback<void()> callback) override;
  void CloseAnim(Callback<void()> callback) override;

 private:
  Vec2 SizeAt(float share) const;

  float defaultHeight = 0;
};
