// The sounds of the game by name. A name has one or more clips; each play picks one.
//
//   SoundManager::PlaySound(SoundName::default_ui_确认);
//   SoundManager::PlaySound(building->点击进入建筑的音效, &building->object());     // heard from there
#pragma once

#include <limits>
#include <map>
#include <vector>

#include "core/game.h"
#include "data/saves/pref_value.h"

// SERIES_GROUP_label; the whole name is that of its files.
ENUM(SoundName, Null, default_ui_全屏关闭, default_ui_全屏打开, default_ui_切换页面, default_ui_小屏关闭,
     default_ui_小屏打开, default_ui_打圈, default_ui_骰子, default_ui_气泡, default_ui_切换小分页, default_ui_普通箱子,
     default_ui_中等箱子, default_ui_高级箱子, default_ui_确认, default_ui_否定, default_ui_数量不足,
     default_ui_气泡力量版, default_ui_打鼓, default_scene_摆放建筑, default_scene_摆放装饰, default_scene_星星,
     default_scene_藏宝阁收取, default_scene_金币, default_scene_施工完成, default_scene_进入建筑鸽笼,
     default_scene_进入建筑灵树, default_ui_翻页, default_ui_翻页强烈, default_ui_抽出, default_scene_进入藏宝阁,
     default_scene_进入藏经阁, default_scene_进入雕刻堂, default_scene_进入锻石场, default_scene_进入观天司,
     default_scene_进入伙房, default_scene_进入居所, default_scene_进入交易阁, default_scene_进入堪地司,
     default_scene_进入炼丹殿, default_scene_进入炼丹炉, default_scene_进入农田, default_scene_进入蓬莱仙舟,
     default_scene_进入哨阁, default_scene_进入委托板, default_scene_进入洗髓池, default_scene_进入喜阁,
     default_scene_进入修炼台, default_scene_进入玄铁矿, default_scene_进入药田, default_scene_进入鱼池,
     default_scene_进入制药坊, default_scene_进入宗门大殿, default_scene_进入宗门守护石, default_ui_服装抽取,
     default_ui_招募令, default_ui_功法抽取, default_ui_抽卡火焰)

class SoundManager : public Component {
 public:
  CLASS(SoundManager, Component)

  static constexpr const char *SoundVolumeKey = "SoundVolumeKey", *MusicVolumeKey = "MusicVolumeKey";
  PrefabsFloat soundVolume{SoundVolumeKey};  // sounds read it when they start
  PrefabsFloat musicVolume{MusicVolumeKey};

  static Event<void(AudioSource*)> OnPlaySound, OnPlayUISound, OnPlayLoopSound;  // after it has started

  static Ref<SoundManager> singleton();  // made by its first use, with all sources; lives as long as the game
  static bool HasInstance() { return bool(singleton_); }

  // From the place of `at`, where it is now. None when nothing can be played.
  static AudioSource* PlaySound(SoundName sound, const Object* at = nullptr, float volume = 1, float pitch = 1);
  // The same everywhere.
  static AudioSource* PlayUISound(SoundName sound, float volume = 1, float pitch = 1);

  static AudioSource* PlayBlow(bool critical);  // of a fight; no template can name these
  static AudioSource* PlayCharacterShout(SoundName sound, float volume = 1, float pitch = 1);

  // Never the same clip twice in a row, where there are several.
  static AudioSource* PlaySoundNoRepeat(SoundName sound, const Object* at = nullptr, float volume = 1, float pitch = 1);
  static bool CanPlayNoRepeat(const AudioSource& source, SoundName sound);  // a yes counts as played

  // On an object of its own, which the caller destroys to end it.
  static AudioSource* PlayLoopSound(SoundName sound, Object* parent = nullptr, float pitch = 1);
  static AudioSource* PlayUILoopSound(SoundName sound, float volume = 1, float pitch = 1);

  // So many plays of a sound within so much game time; the rest stay silent. Sounds without a rule always play.
  struct ColdDownSFXData {
    float lastCalledTime = std::numeric_limits<float>::quiet_NaN();  // of the first play that counts; NaN: never
    float coldDownTime = 0;
    int maxVoices = 0, voices = 0;
  };
  std::map<SoundName, ColdDownSFXData> coldDownDic;
  static bool CanPlayColdDownSound(ColdDownSFXData& rule);
  using PlayPlain = AudioSource* (*)(SoundName, float, float);
  using PlayAt = AudioSource* (*)(SoundName, const Object*, float, float);
  static AudioSource* PlaySoundColdDown(SoundName sound, float volume, float pitch, PlayPlain play);
  static AudioSource* PlaySoundColdDown(SoundName sound, const Object* at, float volume = 1, float pitch = 1,
                                        PlayAt play = PlaySound);
  static AudioSource* PlayCharacterShoutColdDown(SoundName sound, float volume = 1, float pitch = 1);
  static AudioSource* PlayUISoundColdDown(SoundName sound, float volume = 1, float pitch = 1);
  static AudioSource* PlaySoundColdDownNoRepeat(SoundName sound, const Object* at, float volume = 1, float pitch = 1);

  static bool UISoundPauseCheck(SoundName) { return false; }  // no sound pauses with the game
  static bool LoopSoundPauseCheck(SoundName) { return false; }

  static void LoadSFX() { LoadAudioSeries("default"); }
  static void LoadAudioSeries(std::string_view seriesName);  // once

  void onWake() override;

 private:
  struct Pool {
    std::vector<AudioClip*> clips;
    std::vector<Ref<AudioSource>> sources;  // a few copies of every clip
    const AudioClip* last = nullptr;        // played without repeat
  };
  static Pool* PoolOf(SoundName sound);  // none when it has no clips
  static AudioSource* Pick(SoundName sound);
  static AudioSource* Play(AudioSource* source, const Object* at, bool ui, float volume, float pitch);
  static bool CooledDown(SoundName sound);
  void Load(Pool& pool, std::string_view name);

  std::map<SoundName, Pool> pools_;
  Pool blows_, criticalBlows_;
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

  void MusicVolumeChange(float volume);
  Routine FadeInAudio();

 private:
  bool fading_ = false;
};
