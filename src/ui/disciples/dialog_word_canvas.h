// The bubble over one head on the sect's map, with its speaker's name plate. Who says what: role_bubble_mgr.h.
#pragma once

#include <memory>

#include "core/game.h"

class Body;
class CharacterData;

// The part of the screen that the HUD leaves free.
class SpeechRoom : public Component {
  CLASS(SpeechRoom, Component)
  SINGLETON(SpeechRoom)
};

class DialogWordCanvas : public Component {
  CLASS(DialogWordCanvas, Component)
 public:
  Ref<Button> mask, roleMsgBtn;
  Ref<Object> dialogBubble, 容器, tail;
  Ref<Text> content, RoleNameText, Role境界Text, monsterNameText;
  Ref<SizeFitter> childContentSizeFitter;
  Ref<Image> monsterBGImage;
  Ref<Canvas> selfCanvs;
  Ref<AlphaGroup> ink;

  void Init(Body* body);
  void Show(Body* body);  // names him; he says nothing yet

  // A disciple's line, which goes by itself: with his name plate and the mask behind, or alone.
  void Speak(std::string_view str);
  void OnlySpeak(std::string_view str);
  // The master's, which stays: with the mask, or without.
  void MonsterSpeak(std::string_view str);
  void MonsterOnlySpeak(std::string_view str);
  void OnlyShowMonsterName();

  void Close();  // ends the tap that opened it
  void AddCloseAction(Callback<void()> callback) { OnClickEndAction.add(std::move(callback)); }
  void OpenDetails();

  void onEnable() override;
  void onLate() override;  // moves the words to where they can be read; where they cannot, they fade
  void onDestroy() override;

 private:
  void ShowParts(bool namePlate, bool withMask, bool bubble);
  void Fade(bool readable);
  void PopUp(std::string_view str);
  Routine SpeakTimer(float time);

  Ref<Body> body_;
  std::shared_ptr<CharacterData> selfCharacterData;
  RoutineHandle nowTimer;
  Event<void()> OnClickEndAction;
};
