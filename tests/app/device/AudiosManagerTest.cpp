/*
 * Plays short generated sounds through the AudiosManager singleton and judges the result by mixing
 * a few samples and looking whether they are silent. The fixture builds a small audio table, two
 * engine sources and probe states, and hooks the manager to the step loop, so that running steps
 * moves its limits and fades on. A test then makes calls, lets time pass with Wait and listens
 * again. The manager, the table and the player outlive a test, so both SetUp and TearDown reset
 * them.
 */
#include "app/device/AudiosManager.h"

#include "config/tables/AudiosTable.h"
#include "engine/scene/Node.h"
#include "engine/sound/Voices.h"
#include "player/User.h"
#include "support/MotionFixture.h"
#include "support/ProbeState.h"
#include "support/TemporaryFolder.h"

namespace {

using app::AudiosManager;
using app::ENState;
using player::User;

constexpr int kShort = 5, kLimited = 6;  // 0.32 s each; the other one every 0.8 s

struct AudiosManagerTest : tests::MotionFixture {
  AudiosManager& audios = AudiosManager::Instance();
  app::AppStateManager& states = app::AppStateManager::Instance();
  engine::AudioSource *music = nullptr, *sound = nullptr;
  tests::TemporaryFolder folder;
  std::string heardOfStates;

  void SetUp() override {
    MotionFixture::SetUp();
    User::Reset();
    engine::Voices::Instance().Reset();
    audios.Release();
    for (const char* name : {"Short", "Home", "Level"}) {
      // 320 samples at 1000 a second last 0.32 s. Their value is constant and not zero, so a
      // sample taken anywhere in a playing sound tells it from silence.
      const engine::Sound samples(std::vector<int16_t>(320, 8000), 1000);
      engine::Content::AddBuiltIn(std::string("sounds/") + name, samples.Encode());
    }
    config::AudiosTable table;
    table.Add({.ID = kShort, .Name = "Short"});
    // Shares its sound with kShort, so that the two rows differ in nothing but the limit.
    table.Add({.ID = kLimited, .Name = "Short", .LimitTime = 0.8f});
    table.Add({.ID = AudiosManager::m_HomeAudio, .Name = "Home"});
    table.Add({.ID = AudiosManager::m_GamePlayAudio, .Name = "Level"});
    config::GameTable::AudiosTableAsset = std::move(table);
    states.Clear();
    for (ENState state : {ENState::enMain, ENState::enGamePlay, ENState::enLoading}) {
      tests::ProbeState::Put(state, heardOfStates);
    }
    music = engine::Node::Create("Music")->Add<engine::AudioSource>();
    sound = engine::Node::Create("Sound")->Add<engine::AudioSource>();
    // Without the loop the music would end after 0.32 s, and the checks that follow a longer wait
    // would find silence.
    music->loop = true;
    Start();
    engine::Loop::StepTicks().Add(engine::On<&AudiosManager::OnFixedUpdate>(&audios));
  }
  void TearDown() override {
    audios.StopAllLoopSound();
    audios.Release();
    states.Clear();
    config::GameTable::AudiosTableAsset = {};
    User::Reset();
    MotionFixture::TearDown();
  }
  void Start() { audios.OnStart(music, sound); }

  // The added step makes up for the fraction cut off by the cast: 0.5 s is 31.25 steps, so 32 are
  // run, and the wait is not shorter than asked.
  static void Wait(float seconds) { engine::Loop::RunSteps(int(seconds / 0.016f) + 1); }
  static bool IsAnythingHeard() {
    float samples[10];
    engine::Voices::Instance().Mix(samples, 10, 1000);
    return samples[9] != 0;
  }
};

TEST_F(AudiosManagerTest, ManyAtOnceAreHeardAsOne) {
  // The second call comes 0.5 s after the first, when that sound has ended but its 0.8 s have not.
  // By the last call about 0.9 s have passed since the first, and 0.4 s since the others, so
  // neither the refused call nor the one without the limit may start the time anew.
  audios.PlayLimitSound(kLimited);
  EXPECT_TRUE(IsAnythingHeard());
  Wait(0.5f);
  audios.PlayLimitSound(kLimited);
  EXPECT_FALSE(IsAnythingHeard()) << "too soon";
  audios.PlayOneShot(kLimited);
  EXPECT_TRUE(IsAnythingHeard()) << "asked for without the limit";
  Wait(0.4f);
  audios.PlayLimitSound(kLimited);
  EXPECT_TRUE(IsAnythingHeard());
}

TEST_F(AudiosManagerTest, WhatGoesOnEndsWithTheLastWhoWantsIt) {
  audios.PlayLoopSoundLimit(kShort);
  audios.PlayLoopSoundLimit(kShort);
  audios.StopLoopSound(kShort);
  // Far longer than the sound itself, so what is still heard must be repeating.
  Wait(1);
  EXPECT_TRUE(IsAnythingHeard());
  audios.StopLoopSound(kShort);
  // One stop more than there were starts. The count must not fall below zero, or the next start
  // would merely bring it back to zero and stay silent.
  audios.StopLoopSound(kShort);
  EXPECT_FALSE(IsAnythingHeard());
  audios.PlayLoopSoundLimit(kShort);
  EXPECT_TRUE(IsAnythingHeard()) << "again, after one stop too many";
}

TEST_F(AudiosManagerTest, WhatHasBegunWhileSoundWasOffIsHeardOnceItIsOn) {
  audios.SetSoundVolume(-80);
  audios.PlayLoopSoundLimit(kShort);
  EXPECT_FALSE(IsAnythingHeard());
  audios.SetSoundVolume(1);
  EXPECT_TRUE(IsAnythingHeard());
}

TEST_F(AudiosManagerTest, EachPlaceHasItsMusicAndTheSwitchIsKept) {
  states.SwitchState(ENState::enMain);
  audios.PlayMusic();
  EXPECT_EQ(music->clip->Name(), "Home");
  EXPECT_TRUE(music->IsPlaying());
  states.SwitchState(ENState::enLoading);
  audios.PlayMusic();
  EXPECT_EQ(music->clip->Name(), "Home") << "goes on while the way into the level is shown";
  states.SwitchState(ENState::enGamePlay);
  audios.PlayMusic();
  EXPECT_EQ(music->clip->Name(), "Home") << "fades first";
  // The clip is exchanged during these steps, once the old one has faded. A check right after
  // PlayMusic still finds the old clip.
  Wait(0.6f);
  EXPECT_EQ(music->clip->Name(), "Level");

  audios.SetMusicVolume(-80);
  EXPECT_FALSE(IsAnythingHeard());
  engine::Voices::Instance().Reset();  // as after another start of the game
  User::Reset();
  Start();
  audios.PlayMusic();
  EXPECT_FALSE(IsAnythingHeard());
  audios.PlayOneShot(kShort);
  EXPECT_TRUE(IsAnythingHeard()) << "sounds have a switch of their own";
  // Lets the 0.32 s sound run out, so that what is heard next can come from the music alone. The
  // music is then heard without another call of PlayMusic.
  Wait(0.5f);
  audios.SetMusicVolume(1);
  EXPECT_TRUE(IsAnythingHeard());
}

TEST_F(AudiosManagerTest, ASoundMayTakeThePlaceOfTheMusic) {
  states.SwitchState(ENState::enMain);
  audios.PlayMusic();
  audios.PlayBGMutexSound(kShort, true);
  EXPECT_FALSE(music->IsPlaying());
  // The sound is over after 0.32 s, and the music must come back without being asked for.
  Wait(0.5f);
  EXPECT_TRUE(music->IsPlaying());
}

TEST_F(AudiosManagerTest, WhatIsOffOrUnknownIsSilent) {
  // The table has no row 999. Each way of playing has to cope with that by itself, and the one
  // that returns a source returns null.
  audios.PlayOneShot(999);
  audios.PlayLimitSound(999);
  audios.PlayLoopSoundLimit(999);
  EXPECT_EQ(audios.PlayInterruptibleOneShot(999), nullptr);
  audios.SetSoundTempMute(true);
  audios.PlayOneShot(kShort);
  EXPECT_FALSE(IsAnythingHeard());
  audios.SetSoundTempMute(false);
  // Had the muted call started a sound after all, it would have ended by now and could not be
  // mistaken for the next one.
  Wait(0.5f);
  audios.PlayOneShot(kShort);
  EXPECT_TRUE(IsAnythingHeard()) << "muting for a while leaves the switch alone";
  audios.SetSoundVolume(-80);
  EXPECT_EQ(audios.PlayInterruptibleOneShot(kShort), nullptr);
  EXPECT_FALSE(IsAnythingHeard());
}

}  // namespace
