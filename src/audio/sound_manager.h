// The sounds of the game by name. A name has one or more clips; each play picks one.
//
//   SoundManager::PlaySound(SoundName::default_ui_确认);
//   SoundManager::PlaySound(building->点击进入建筑的音效, &building->object());     // heard from there
#pragma once

#include <array>
#include <vector>

#include "core/game.h"
#include "data/pref_value.h"

namespace engine {
class AudioSource;
}

// SERIES_GROUP_label; the whole name is that of its files.
ENUM(SoundName, Null, default_ui_全屏关闭, default_ui_全屏打开, default_ui_切换页面, default_ui_小屏关闭, default_ui_小屏打开,
     default_ui_打圈, default_ui_骰子, default_ui_气泡, default_ui_切换小分页, default_ui_普通箱子, default_ui_中等箱子,
     default_ui_高级箱子, default_ui_确认, default_ui_否定, default_ui_数量不足, default_ui_气泡力量版, default_ui_打鼓,
     default_scene_摆放建筑, default_scene_摆放装饰, default_scene_星星, default_scene_藏宝阁收取, default_scene_金币,
     default_scene_施工完成, default_scene_进入建筑鸽笼, default_scene_进入建筑灵树, default_ui_翻页, default_ui_翻页强烈,
     default_ui_抽出, default_scene_进入藏宝阁, default_scene_进入藏经阁, default_scene_进入雕刻堂, default_scene_进入锻石场,
     default_scene_进入观天司, default_scene_进入伙房, default_scene_进入居所, default_scene_进入交易阁, default_scene_进入堪地司,
     default_scene_进入炼丹殿, default_scene_进入炼丹炉, default_scene_进入农田, default_scene_进入蓬莱仙舟, default_scene_进入哨阁,
     default_scene_进入委托板, default_scene_进入洗髓池, default_scene_进入喜阁, default_scene_进入修炼台, default_scene_进入玄铁矿,
     default_scene_进入药田, default_scene_进入鱼池, default_scene_进入制药坊, default_scene_进入宗门大殿,
     default_scene_进入宗门守护石, default_ui_服装抽取, default_ui_招募令, default_ui_功法抽取, default_ui_抽卡火焰)

class SoundManager : public Component {
 public:
  CLASS(SoundManager, Component)

  PrefabsFloat soundVolume{"SoundVolumeKey"};  // sounds read it when they start
  PrefabsFloat musicVolume{"MusicVolumeKey"};

  static Ref<SoundManager> singleton();  // made by its first use, with all sources; lives as long as the game
  static bool HasInstance() { return bool(singleton_); }

  // From the place of `at`, where it is now. None when nothing can be played.
  static AudioSource* PlaySound(SoundName sound, const Object* at = nullptr, float volume = 1, float pitch = 1);
  // The same everywhere.
  static AudioSource* PlayUISound(SoundName sound, float volume = 1, float pitch = 1);

  void onWake() override;

 private:
  AudioSource* Play(SoundName sound, Vec3 place, float blend, float volume, float pitch);

  std::vector<std::vector<Ref<AudioSource>>> sources_;  // by sound; a few copies of every clip
  static Ref<SoundManager> singleton_;
};

// Returns a source of the pool when its clip has ended.
class AudioSourceAutoActiveFalse : public Component {
 public:
  CLASS(AudioSourceAutoActiveFalse, Component)
  void onFrame() override;
};

// The music of a scene; swells up to the player's volume.
class BGMManager : public Component {
 public:
  CLASS(BGMManager, Component)

  std::string bgmName;
  float fadeDuration = 2;

  void onWake() override;
  void onStart() override;
  void onDestroy() override;

 private:
  void MusicVolumeChange(float volume);
  Routine FadeInAudio();

  bool fading_ = false;
};
