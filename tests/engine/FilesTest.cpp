/*
 * Exercises what the engine keeps on disk: preferences, the lock on the player's folder, and
 * packages with the assets loaded from them. Most tests follow one pattern: write something good,
 * harm it on purpose through the file system, then read it again through the engine and see what
 * was saved, set aside or refused. Preferences and content are global state, so a test reloads or
 * resets them to make sure that the answer comes from the disk and not from memory.
 */
#include "engine/files/Files.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <functional>

#include "engine/base/Log.h"
#include "engine/content/Content.h"
#include "engine/content/Package.h"
#include "engine/draw/Picture.h"
#include "engine/files/Preferences.h"
#include "engine/loop/Loop.h"
#include "support/FullDisk.h"
#include "support/TemporaryFolder.h"

namespace {

using namespace engine;

struct FilesTest : testing::Test {
  tests::TemporaryFolder folder;
};

TEST_F(FilesTest, PreferencesComeBackWithTheirKinds) {
  Preferences::SetInt("level", -12);
  Preferences::SetFloat("volume", 0.3f);
  // The explicit length matters: made from the bare literal, the string would end at the zero byte
  // after "a".
  Preferences::SetString("name", std::string("a\0b", 3));
  EXPECT_TRUE(Preferences::Save());
  // This value is never saved, so Reload has to drop it and return to -12.
  Preferences::SetInt("level", 13);
  Preferences::Reload();
  EXPECT_EQ(Preferences::GetInt("level"), -12);
  EXPECT_EQ(Preferences::GetFloat("volume"), 0.3f);
  EXPECT_EQ(Preferences::GetString("name"), std::string("a\0b", 3));
  EXPECT_EQ(Preferences::GetInt("name", 5), 5) << "another kind reads as missing";
}

TEST_F(FilesTest, DamagedPreferencesAreSetAsideNotLost) {
  Preferences::SetInt("level", 12);
  // There has been just one save, so no earlier one exists to fall back on and the loss has to be
  // reported.
  Preferences::Save();
  std::string path = folder.Path() + "/preferences";
  std::string bytes = *Files::Read(path);
  bytes[9] ^= 1;
  Files::Write(path, bytes);
  LogCapture log;
  Preferences::Reload();
  EXPECT_TRUE(Preferences::AreLost());
  EXPECT_EQ(Preferences::GetInt("level"), 0);
  EXPECT_TRUE(log.Has("damaged"));
  EXPECT_EQ(Files::Read(path + ".damaged"), bytes);
}

TEST_F(FilesTest, DamagedOrMissingPreferencesFallBackToThoseSavedBefore) {
  const std::string path = folder.Path() + "/preferences";
  const std::function<void()> accidents[] = {
      [&] { Files::Write(path, "PRF1?"); },
      [&] { Files::Delete(path); },
      [&] {  // it is there, and the disk refuses to give it
        Files::Delete(path);
        // A link to itself can't be opened, yet its name is taken. The old file is deleted first
        // because a link can't be created over it.
        std::filesystem::create_symlink(path, path);
      },
  };
  for (const auto& accident : accidents) {
    // Of the saves 12, 13 and 14 the accident hits the newest, which leaves 13. A third save shows
    // that the spare copy moves along and does not stay at the first.
    for (int level : {12, 13, 14}) {
      Preferences::SetInt("level", level);
      EXPECT_TRUE(Preferences::Save());
    }
    accident();
    LogCapture log;
    Preferences::Reload();
    EXPECT_FALSE(Preferences::AreLost());
    EXPECT_EQ(Preferences::GetInt("level"), 13);
  }
  EXPECT_TRUE(std::filesystem::is_symlink(path + ".damaged")) << "nothing is saved over what can't be read";
}

TEST_F(FilesTest, AFullDiskDelaysTheNextSave) {
  Preferences::SetInt("level", 12);
  Preferences::Save();
  Preferences::SetInt("level", 13);
  LogCapture log;
  bool isSaved = true;
  {
    tests::FullDisk full;
    isSaved = Preferences::Save();
  }
  EXPECT_FALSE(isSaved);
  EXPECT_FALSE(Files::Exists(folder.Path() + "/preferences.new")) << "half a file takes room from the others";
  // The failed save must leave 13 marked as unsaved. If it counted as done, this call could skip
  // the writing and Reload would bring back 12.
  EXPECT_TRUE(Preferences::Save());
  Preferences::Reload();
  EXPECT_EQ(Preferences::GetInt("level"), 13);
}

TEST_F(FilesTest, OneRunAtATimeHasThePlayersFolder) {
  EXPECT_TRUE(Files::TakePersistentFolder());
  pid_t other = ::fork();
  // The child exits with 0 when it is refused. _exit skips destructors and the rest of the test
  // run, so the child does not clean up the folder its parent is using.
  if (other == 0) ::_exit(Files::TakePersistentFolder() ? 1 : 0);
  // Starting from -1 makes the test fail if no child was ever waited for.
  int status = -1;
  ::waitpid(other, &status, 0);
  EXPECT_EQ(status, 0) << "the second run was let in";
}

TEST_F(FilesTest, APackageGivesBackWhatWasPacked) {
  Content::Reset();
  std::string path = folder.Path() + "/one.pack";
  PackageWriter writer;
  // Added in reverse, so that Names has to sort them.
  writer.Add("levels/2", "two");
  writer.Add("levels/1", std::string(1000, 'x'));
  EXPECT_THROW(writer.Add("levels/1", ""), std::runtime_error);
  writer.Write(path);
  // The package is preferred to built-in content of the same name; the built-in text shows again
  // only when the package can't deliver, as at the end of this test.
  Content::AddBuiltIn("levels/2", "hidden");
  Content::Mount(path);
  EXPECT_EQ(Content::Find("levels/2"), "two");
  EXPECT_EQ(Content::Find("levels/1"), std::string(1000, 'x'));
  EXPECT_LT(std::filesystem::file_size(path), 300) << "what repeats itself is packed";
  EXPECT_EQ(Content::Names("levels/"), (std::vector<std::string>{"1", "2"}));
  EXPECT_FALSE(Content::Find("levels/3"));

  const std::string bytes = *Files::Read(path);
  Files::Write(path, std::string_view(bytes).substr(0, bytes.size() / 2));
  EXPECT_THROW(Package::Open(path), std::runtime_error);
  // Starts from the good bytes each time, so that one damage does not add to another.
  const auto spoil = [&](size_t at) {
    std::string spoilt = bytes;
    spoilt[at] ^= 1;
    Files::Write(path, spoilt);
  };
  spoil(bytes.find("levels/1"));
  EXPECT_THROW(Package::Open(path), std::runtime_error);
  // Damage to a name is noticed when the package is opened. The last byte belongs to the content
  // of "levels/2", which is checked only when asked for, so "levels/1" stays readable.
  spoil(bytes.size() - 1);
  Content::Reset();
  Content::Mount(path);
  EXPECT_TRUE(Content::Find("levels/1"));
  EXPECT_FALSE(Content::Find("levels/2")) << "it is checked before it is used";
  Content::AddBuiltIn("levels/2", "older");
  EXPECT_EQ(Content::Find("levels/2"), "older");
  Content::Reset();
}

// A picture, so large, under the name "Sky".
std::string SkyPackage(const tests::TemporaryFolder& folder, int side) {
  // The side is part of the file name, so packages of different sizes lie next to each other in
  // one folder.
  const std::string path = folder.Path() + "/" + std::to_string(side) + ".pack";
  PackageWriter writer;
  writer.Add("pictures/Sky", Picture(side, side).ToPng());
  writer.Write(path);
  return path;
}

TEST_F(FilesTest, PicturesComeFromThePoolWhileTheGameGoesOn) {
  Content::Reset();
  Content::Mount(SkyPackage(folder, 2000));
  int steps = 0;
  const auto load = [&] {
    auto sky = LoadAsync<Picture>("Sky");
    steps = 0;
    // The comma counts how often the loop asks before it gets the answer from IsDone.
    EXPECT_TRUE(Loop::RunUntil([&] { return ++steps, sky.IsDone(); }, 1'000'000'000));
    return sky.await_resume();
  };
  Asset<Picture> sky = load();
  ASSERT_TRUE(sky);
  EXPECT_EQ(sky->Width(), 2000);
  EXPECT_EQ(Load<Picture>("Sky"), sky);
  EXPECT_EQ(load(), sky);

  // In a level it takes as many steps as a small one.
  sky = nullptr;
  // The picture was let go just before, so the next load can't be answered with the one the test
  // was holding.
  Loop::SetLevelRuns(true);
  load();
  const int forLarge = steps;
  Content::Reset();
  Content::Mount(SkyPackage(folder, 1));
  load();
  // A picture of 2000 by 2000 and one of 1 by 1 arrive after equally many steps, so the time spent
  // decoding does not show in the level.
  EXPECT_EQ(steps, forLarge);
  Loop::SetLevelRuns(false);

  // A newer package comes while the pool is at the old one.
  auto old = LoadAsync<Picture>("Sky");
  // One step gets the load of the 1 by 1 picture going. The package mounted next takes precedence,
  // so the waiting task must deliver width 3 and not the outdated result.
  Loop::RunSteps(1);
  Content::Mount(SkyPackage(folder, 3));
  EXPECT_TRUE(Loop::RunUntil([&] { return old.IsDone(); }, 10'000'000));
  EXPECT_EQ(old.await_resume()->Width(), 3);
  Loop::Reset();
  Content::Reset();
}

}  // namespace
