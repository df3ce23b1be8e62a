/*
 * Plays, mixes, renders and loads sounds, and checks the results as plain numbers. Without a
 * device, sounds advance with the loop's steps; after SetDevice(true) they advance by the samples
 * that Mix draws. Tests that switch the device on switch it off again at their end, since Voices
 * is one shared instance. The recipe tests need no playback: they render a SoundRecipe into
 * samples and measure pitch and energy.
 */
#include "engine/sound/Sound.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/scene/Node.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/SoundRecipe.h"
#include "engine/sound/Voices.h"
#include "paint/Music.h"
#include "support/MotionFixture.h"

namespace {

using namespace engine;

struct SoundTest : tests::MotionFixture {
  AudioSource* source = nullptr;
  void SetUp() override {
    MotionFixture::SetUp();
    source = Node::Create("source")->Add<AudioSource>();
  }
  // A square wave of this strength, at 1000 samples a second.
  static Asset<Sound> Square(float seconds, int16_t strength = 8192) {
    // The default of 8192 is a quarter of 32768, so the wave swings between 0.25 and -0.25,
    // changing sign at each sample.
    std::vector<int16_t> samples(size_t(seconds * 1000));
    for (size_t i = 0; i < samples.size(); ++i) samples[i] = i % 2 == 0 ? strength : int16_t(-strength);
    return std::make_shared<Sound>(std::move(samples), 1000);
  }
  // What the device would be given next.
  static std::vector<float> Mix(int count) {
    // The 9 lies far outside the range of sound, so a sample that the mixer leaves untouched shows
    // up.
    std::vector<float> out(size_t(count), 9.0f);
    Voices::Instance().Mix(out.data(), count, 1000);
    return out;
  }
};

TEST_F(SoundTest, WithoutADeviceSoundsTakeTheirTimeOnTheGamesClock) {
  // At 0.016 s a step, the clip lasts 20 steps. The single shot starts at step 10 and ends at step
  // 30, so it is heard alone for ten steps.
  source->clip = Square(0.32f);
  source->Play();
  Loop::RunSteps(10);
  EXPECT_TRUE(source->IsPlaying());
  EXPECT_NEAR(source->Time(), 0.16f, 1e-3);
  source->PlayOneShot(Square(0.32f));
  Loop::RunSteps(10);
  EXPECT_TRUE(source->IsPlaying()) << "the single shot";
  EXPECT_EQ(source->Time(), 0);
  Loop::RunSteps(10);
  EXPECT_FALSE(source->IsPlaying());

  source->pitch = 2;
  source->Play();
  // At pitch 2 the 0.32 s pass in 0.16 s, which is 10 steps.
  Loop::RunSteps(10);
  EXPECT_FALSE(source->IsPlaying()) << "twice as fast";
  source->loop = true;
  source->Play();
  Loop::RunSteps(1000);
  EXPECT_TRUE(source->IsPlaying());
  source->GetNode().SetActive(false);
  EXPECT_FALSE(source->IsPlaying());
}

TEST_F(SoundTest, TheMixAddsUpAndFollowsTheVolumes) {
  Voices::Instance().SetDevice(true);
  source->volume = 0.5f;
  source->PlayOneShot(Square(1));
  // Strength 0.25 times volume 0.5. The mix runs at the sound's own rate, so one sample drawn is
  // one sample of the wave.
  EXPECT_NEAR(Mix(1)[0], 0.125f, 1e-4);
  source->PlayOneShot(Square(1));
  Mix(1);
  EXPECT_NEAR(std::abs(Mix(1)[0]), 0, 1e-4) << "one sample apart, these two are each other's opposite";
  source->Stop();
  // Twenty samples give a stopped sound room to die away before silence is demanded.
  Mix(20);
  EXPECT_EQ(Mix(1)[0], 0);

  AudioMixer::SetFloat("MusicVolume", -80);
  AudioMixer::SetFloat("SoundVolume", -20);
  EXPECT_EQ(AudioMixer::GetFloat("SoundVolume"), -20);
  source->PlayOneShot(Square(1));
  // A change of -20 dB leaves a tenth, and 0.125 becomes 0.0125.
  EXPECT_NEAR(Mix(1)[0], 0.0125f, 1e-4);
  source->Stop();
  Mix(20);
  source->group = "Music";
  source->PlayOneShot(Square(1));
  // By the formula -80 dB would still leave a factor of 0.0001, yet exact silence is wanted.
  EXPECT_EQ(Mix(1)[0], 0);
  source->group = "Other";
  source->volume = 1;
  // Simply added, fifty waves of 0.25 would reach 12.5 before any group's volume.
  for (int i = 0; i < 50; ++i) source->PlayOneShot(Square(1));
  float loud = Mix(1)[0];
  EXPECT_GT(loud, 0.9f);
  EXPECT_LE(loud, 1) << "many at once stay within bounds";
  Voices::Instance().SetDevice(false);
}

// Counts how often the wave rises through zero.
float Pitch(const Sound& sound, float from, float seconds) {
  // The loop looks one sample ahead, so the stretch must end before the sound does. It counts
  // whole rises: over 0.1 s the result moves in steps of 10 Hz, which is why the callers allow 15.
  const auto& samples = sound.Samples();
  auto begin = size_t(from * float(sound.Rate())), end = begin + size_t(seconds * float(sound.Rate()));
  int rises = 0;
  for (size_t i = begin; i < end; ++i) rises += samples[i] < 0 && samples[i + 1] >= 0;
  return float(rises) / seconds;
}

TEST_F(SoundTest, ARecipeSoundsOnItsNotes) {
  SoundRecipe recipe;
  recipe.room = 0;
  recipe.volume = 0.5f;
  // The dash is a rest that takes up a gap of its own: A4 starts at 0, nothing at 0.2, A5 at 0.4,
  // and the sound ends at 0.6.
  recipe.layers = {{.timbre = Timbre::Soft, .notes = "A4 - A5", .gap = 0.2f, .length = 0.2f}};
  Sound sound = RenderSound(recipe);
  EXPECT_NEAR(sound.Length(), 0.6f, 1e-3);
  EXPECT_NEAR(Pitch(sound, 0.05f, 0.1f), 440, 15);
  EXPECT_NEAR(Pitch(sound, 0.45f, 0.1f), 880, 15);
  int loudest = 0;
  for (int16_t sample : sound.Samples()) loudest = std::max(loudest, std::abs(int(sample)));
  // The loudest sample follows the recipe's volume: half of 32768.
  EXPECT_NEAR(loudest, 16384, 2);
  EXPECT_EQ(sound.Samples(), RenderSound(recipe).Samples());
  recipe.layers[0].notes = "H4";
  EXPECT_THROW(RenderSound(recipe), std::runtime_error);
}

// The sum is a double because three squares of full-strength samples would already overflow an
// int.
double Energy(const std::vector<int16_t>& samples, size_t from, size_t to) {
  double sum = 0;
  for (size_t i = from; i < to; ++i) sum += double(samples[i]) * samples[i];
  return sum;
}

TEST_F(SoundTest, EveryTimbreIsHeardAndFades) {
  for (size_t i = 0; i < EnumNames(Timbre()).size(); ++i) {
    SoundRecipe recipe;
    // The cast relies on the timbres being numbered from 0 without gaps, in step with their names.
    recipe.layers = {{.timbre = Timbre(i), .length = 0.5f}};
    Sound sound = RenderSound(recipe);
    const auto& samples = sound.Samples();
    const size_t size = samples.size();
    EXPECT_GT(Energy(samples, 0, size / 2), 1e8) << EnumNames(Timbre())[i];
    EXPECT_LT(Energy(samples, size * 9 / 10, size), Energy(samples, 0, size / 2) / 100)
        << EnumNames(Timbre())[i];
    EXPECT_LT(std::abs(samples.front()), 200) << EnumNames(Timbre())[i] << " clicks";
  }
}

TEST_F(SoundTest, ChordsFollowEachOtherWithoutAHole) {
  SoundRecipe recipe;
  recipe.room = 0;
  recipe.layers = {
      {.timbre = Timbre::Pad, .notes = "C4+G4 D4+A4 C4+G4", .gap = 2, .length = 2.5f, .attack = 0.5f}};
  const Sound sound = RenderSound(recipe);
  const auto second = size_t(sound.Rate());
  // A chord lasts 2.5 s but the next begins after 2, so the old one covers the half second in
  // which the new one swells. That half second must keep over a quarter of the energy of a held
  // one.
  const double held = Energy(sound.Samples(), second, second * 3 / 2);
  for (size_t change : {2 * second, 4 * second})
    EXPECT_GT(Energy(sound.Samples(), change, change + second / 2), held / 4);
}

TEST_F(SoundTest, APhoneThatPlaysNoLowsPlaysADeepNote) {
  SoundRecipe recipe;
  recipe.layers = {{.timbre = Timbre::Soft, .notes = "C2", .length = 1}};
  const auto whole = RenderSound(recipe).Samples();
  // What lies below 300 Hz falls by 12 dB an octave.
  std::vector<int16_t> played(whole.size());
  // These are the memories of two filters in a row, each of which follows the slow part and takes
  // it away. C2 lies near 65 Hz, and its ground tone alone would keep about 0.2 % of its energy,
  // so the 5 % demanded below must come from overtones.
  float low = 0, lower = 0;
  for (size_t i = 0; i < whole.size(); ++i) {
    const float in = whole[i], once = in - (low += (in - low) * 0.06f);
    played[i] = int16_t(once - (lower += (once - lower) * 0.06f));
  }
  EXPECT_GT(Energy(played, 0, played.size()), Energy(whole, 0, whole.size()) / 20);
}

TEST_F(SoundTest, MusicIsReadWhileItPlaysAndGoesRoundWithoutASeam) {
  SoundRecipe recipe;
  recipe.loop = 32;
  // 64 notes at 0.5 s fill the 32 s of the loop, and at 0.6 s the last one reaches beyond its end,
  // so the seam falls into sounding music.
  recipe.layers = {{.timbre = Timbre::Soft, .notes = "A4", .gap = 0.5f, .times = 64, .length = 0.6f}};
  const Sound whole = RenderSound(recipe);
  ASSERT_TRUE(pack::IsMusic(whole));
  Content::AddBuiltIn("sounds/Waltz", pack::EncodeMusic(whole));
  source->clip = Load<Sound>("Waltz");
  ASSERT_TRUE(source->clip);
  EXPECT_TRUE(source->clip->Samples().empty()) << "it would lie in memory";
  ASSERT_EQ(source->clip->Count(), whole.Count());

  Voices::Instance().SetDevice(true);
  source->loop = true;
  source->Play();
  // One and a quarter rounds in a single call carry the playback across the seam.
  const int count = int(whole.Count()), twice = count + count / 4;
  std::vector<float> heard(static_cast<size_t>(twice));
  Voices::Instance().Mix(heard.data(), twice, whole.Rate());
  double strays = 0, strength = 0;
  for (int i = 0; i < twice; ++i) {
    const double wanted = whole.Samples()[size_t(i % count)] / 32768.0, stray = heard[size_t(i)] - wanted;
    strays += stray * stray, strength += wanted * wanted;
  }
  // The samples needn't match exactly, but the energy of the difference must stay below 1/300 of
  // the music's own.
  EXPECT_LT(strays, strength / 300);
  Voices::Instance().SetDevice(false);
}

TEST_F(SoundTest, SoundsAreFoundByNameAndByPattern) {
  const Asset<Sound> loudest = Square(0.25f, 32767);
  Content::AddBuiltIn("sounds/Plop", loudest->Encode());
  Content::AddBuiltIn("presets/sounds", R"({"rules": [
      {"names": ["Audio_Match_*"], "sound": "Plop"}, {"names": ["*Click*"], "sound": "Click"}]})");
  auto plop = Load<Sound>("Plop");
  ASSERT_TRUE(plop);
  EXPECT_EQ(plop->Samples(), loudest->Samples()) << "packed without a loss";
  EXPECT_EQ(plop->Rate(), 1000);
  // This compares the assets themselves, so a name found by a pattern must lead to the very same
  // object.
  EXPECT_EQ(Load<Sound>("Audio_Match_Bee"), plop);
  EXPECT_EQ(Load<Sound>("Audio_UI_Bee"), nullptr);
  EXPECT_EQ(Load<Sound>("Audio_UI_Click"), nullptr) << "a rule may outlive its sound";
  const std::string whole = loudest->Encode();
  for (size_t length : {size_t(3), whole.size() / 2}) {
    Content::AddBuiltIn("sounds/Broken", whole.substr(0, length));
    // A new capture for each length: the second must be reported again, although loading this name
    // has failed before.
    LogCapture log;
    EXPECT_EQ(Load<Sound>("Broken"), nullptr);
    EXPECT_TRUE(log.Has("sounds/Broken"));
  }
}

}  // namespace
