/*
 * Starts, plays and ends the complete game inside the test process. Start resets the loop and the
 * content, registers all content as built-in files and only then starts the application, stepping
 * until home or a level is there. End takes everything down again, so that a test can start the
 * game several times. Reading the content is slow, so it is kept for the process and, if an
 * environment variable names a file, shared between processes. EnterLevel works through taps on
 * windows, while Move asks the machine player for a move.
 */
#include "support/WholeGame.h"

#include <cstdlib>
#include <filesystem>

#include "app/AppFacade.h"
#include "app/AppStateManager.h"
#include "app/LoadingManager.h"
#include "app/states/LoginState.h"
#include "board/moves/FSM.h"
#include "config/ContentSource.h"
#include "engine/content/Content.h"
#include "engine/Engine.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "level/GameAcceleration.h"
#include "level/LevelManager.h"
#include "level/MachinePlayer.h"
#include "player/User.h"
#include "support/Content.h"
#include "support/Pictures.h"
#include "support/Windows.h"
#include "ui/core/GUIManager.h"

namespace tests {

using app::AppStateManager;
using engine::Content;
using engine::Loop;
using level::LevelManager;
using player::User;

using ContentFiles = std::vector<std::pair<std::string, std::string>>;

static ContentFiles ReadWholeContent() {
  ContentFiles files;
  const auto content = SourceFolder() / "content";
  for (const char* folder : {"tables", "levels", "texts", "settings"}) {
    for (const auto& file : std::filesystem::directory_iterator(content / folder)) {
      if (file.is_directory()) continue;  // pieces of the file of that name
      const std::string path = std::string(folder) + "/" + file.path().filename().string();
      auto packed = config::EncodeContent(path, ReadContent(path));
      files.emplace_back(std::move(packed.name), std::move(packed.bytes));
    }
  }
  // Templates are taken as they are, without encoding; their name is the file's without its
  // extension.
  for (const auto& file : std::filesystem::directory_iterator(content / "templates")) {
    files.emplace_back("templates/" + file.path().stem().string(),
                       *engine::Files::Read(file.path().string()));
  }
  files.emplace_back("presets/clips", ReadClipRules());
  return files;
}

// It takes as long as all else of a start.
static ContentFiles ReadWholeContentOnce() {
  const char* kept = std::getenv(WholeGame::kContentFile);
  if (!kept) return ReadWholeContent();
  ContentFiles files;
  if (const auto all = engine::Files::Read(kept)) {  // a name, a size, and so many bytes
    // For "abc 5 hello", `size` is 3, `bytes` is 6 and `count` is 5; stoul skips the space before
    // the digit. The next entry begins at 11. The bytes may hold anything, spaces too, since they
    // are counted, but a name must not contain a space.
    for (size_t at = 0; at < all->size();) {
      const size_t size = all->find(' ', at), bytes = all->find(' ', size + 1) + 1;
      const size_t count = std::stoul(all->substr(size, bytes - size));
      files.emplace_back(all->substr(at, size - at), all->substr(bytes, count));
      at = bytes + count;
    }
    return files;
  }
  // Reached when the variable is set but the file can't be read, as in the first process.
  files = ReadWholeContent();
  std::string all;
  for (const auto& [name, bytes] : files) all += name + " " + std::to_string(bytes.size()) + " " + bytes;
  engine::Files::Write(kept, all);
  return files;
}

static void AddContent() {
  // Read once per process, but registered at each start, since Start and End both reset the
  // content.
  static const ContentFiles files = ReadWholeContentOnce();
  for (const auto& [name, bytes] : files) Content::AddBuiltIn(name, bytes);
}

WholeGame::WholeGame(bool leadsHome, int maxLevel) {
  // Has to come before Start, which brings up the game with the player's stored level.
  SetMaxLevel(maxLevel);
  Start(leadsHome);
}
WholeGame::~WholeGame() { End(); }

void WholeGame::SetMaxLevel(int level) {
  engine::Preferences::Reload();
  User::Reset();
  User::Instance().MaxLevel = level;
  User::Reset();
}

void WholeGame::Start(bool leadsHome) {
  app::LoginState::LeadsHome = leadsHome;
  Loop::Reset();
  Content::Reset();
  engine::Engine::Connect();
  AddContent();
  app::AppFacade::Instance().OnStart().Start();
  // Either place counts as started, as the login state may lead into a level instead of home.
  const auto isThere = [] { return IsAtHome() || AppStateManager::Instance().IsGamePlayState(); };
  const double end = engine::Time::Real() + 60;  // a cloud that doesn't answer is given five real seconds
  // One call of Comes ends after a limited number of steps, which may pass much faster than real
  // time. So it is repeated until 60 real seconds are over.
  while (!Comes(isThere) && engine::Time::Real() < end) {}
  EXPECT_TRUE(isThere());
  level::GameAccelerationData::Instance().inGameGuideFinished = true;  // else a level waits for an answer
  Windows::Wait(2);
}

// Goes from the outside in: windows, then the level and its stage, then the application, and the
// loop and the content last. It runs in the destructor as well, so it may follow an End that a
// test has called itself.
void WholeGame::End() {
  ui::GUIManager::Instance().CloseAllUI();
  LevelManager::Instance().OnQuit(false);
  LevelManager::Instance().SetStage(nullptr);
  LevelManager::Instance().ShowIn(nullptr, nullptr);
  app::AppFacade::Instance().OnAppQuit();
  app::LoadingManager::Instance().Reset();
  engine::FinishPool();
  User::Reset();
  engine::Preferences::Reload();
  Loop::Reset();
  Content::Reset();
  Loop::Parts() = {};
}

bool WholeGame::IsAtHome() { return AppStateManager::Instance().IsMainState(); }

bool WholeGame::LevelBegins(int number) {
  return Comes(
      [&] { return LevelManager::Instance().OpenLevel == number && LevelManager::Instance().IsReady(); });
}

bool WholeGame::EnterLevel(int number) {
  // The result isn't looked at: if the mask never goes, the click below reports what lies over the
  // button.
  Comes([] {
    return !Windows::IsShown("MapMask_obj");
  });  // home may be busy until the server has told the time
  Windows::Click("gameLevel_Button");
  Windows::Wait(1);
  if (Windows::IsShown("skipMiniGame_Button")) {  // a small game comes first
    Windows::Click("skipMiniGame_Button");        // leads on to the level's card
    Windows::Wait(1);
  }
  if (Windows::IsShown("NormalBtn")) Windows::Click("NormalBtn");  // of the card before it
  return LevelBegins(number);
}

void WholeGame::Move() {
  LevelManager& level = LevelManager::Instance();
  // The limit before the move is the mark for success: from 20, the wait is over as soon as 19 is
  // left.
  const int moves = level.CurrentLevelLimit();
  Comes([&] {
    // A level that has been decided also ends the wait, or it would go on for a count that can't
    // fall any more.
    if (level.CurrentLevelLimit() < moves || level.State != board::CurLevelState::None) return true;
    // The condition itself makes the move, but only on a resting board, so none is chosen while
    // pieces are still moving. It returns false even then, and a later step sees the lower count.
    if (!level.IsReady() || !board::FSM::Instance().IsFinished()) return false;
    const board::MatchTipsData move = level::MachinePlayer().Choose(level);
    if (move.Orign) level::MachinePlayer::Play(level, move);
    return false;
  });
}

}  // namespace tests
