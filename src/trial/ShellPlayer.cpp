/*
 * Carries out commands that reach the running game through one file and answers through another.
 * Play looks for a command once per frame, puts its line into m_words and calls Do, which picks
 * the method for the first word. That method takes its further words with Next, in the order they
 * stand, and leaves what it has to say in m_answer. Play writes the answer only when the method is
 * over, so one command ends before the next is read.
 */
#include "trial/ShellPlayer.h"

#include <cctype>
#include <chrono>
#include <exception>
#include <thread>

#include "app/AppFacade.h"
#include "app/AppStateManager.h"
#include "app/LevelEntry.h"
#include "app/LevelRecord.h"
#include "app/LoadingManager.h"
#include "config/level/TargetData.h"
#include "engine/base/Format.h"
#include "engine/files/Files.h"
#include "engine/input/Input.h"
#include "engine/loop/Loop.h"
#include "engine/ui/Canvas.h"
#include "engine/window/Window.h"
#include "level/LevelManager.h"
#include "player/User.h"
#include "trial/Deeds.h"
#include "ui/core/GUIManager.h"

namespace app {

using engine::Files;
using engine::Format;
using engine::Vec2;
using level::LevelManager;

static constexpr float kUntilSeen = 0.7f;  // seconds until most of what an act leads to is there
// While nobody acts. Drawn without a chip, a frame costs much, so only some are drawn then; but all until what an act led to
// is there, as a new place may paint its ground once.
static constexpr std::chrono::milliseconds kUntilNextLook{90};
// Counted in looks, not in time: with 90 ms of sleep in each, 24 looks are a little over two
// seconds.
static constexpr int kLooksAfterAnAct = 24;
static constexpr int kLooksForADrawnOne = 12;

static std::string DescribePlayer() {
  const AppStateManager& states = AppStateManager::Instance();
  const player::User& user = player::User::Instance();
  const char* place = states.IsMainState() ? "home" : states.IsGamePlayState() ? "in a level" : "between";
  std::string line = Format("{}, on top {}; next level {}, coins {}, diamonds {}, lives {}", place,
                            ui::GUIManager::Instance().GetTopUIName(), user.MaxLevel.Get(), user.Gems.Get(),
                            user.MiniBuildCurrencyCount.Get(), user.Lives.Get());
  const LevelManager& level = LevelManager::Instance();
  if (states.IsGamePlayState() && level.IsReady())
    line += Format("; level {}, moves left {}", level.OpenLevel, level.CurrentLevelLimit());
  return line + "\n";
}

void ShellPlayer::Start(const std::string& folder) {
  static std::unique_ptr<ShellPlayer> player;
  player.reset(new ShellPlayer(folder));
  player->Play().Start();
}

engine::Task<> ShellPlayer::Play() {
  const std::string in = m_folder + "/in";
  // Kept here because the loop's own pointer is set to null for the frames that aren't drawn, and
  // has to be put back.
  const auto draw = engine::Loop::Parts().draw;
  co_await engine::Until([] { return AppFacade::Instance().IsInited(); });  // each answer tells of the player
  for (int looks = 0;; ++looks) {
    co_await engine::NextFrame();
    const auto line = Files::Read(in);
    if (line) looks = 0;
    // Looks 0 to 23 are drawn, then 24, 36, 48 and so on. A command sets the count back to 0, so
    // the frames while it is carried out are drawn as well.
    const bool isDrawn = looks < kLooksAfterAnAct || looks % kLooksForADrawnOne == 0;
    engine::Loop::Parts().draw = isDrawn ? draw : nullptr;
    if (!line) {
      // Puts the whole thread to sleep, not just this task, so an idle game takes about eleven
      // steps a second at most.
      std::this_thread::sleep_for(kUntilNextLook);
      continue;
    }
    // Deleted before the act, which may take many frames, so that the same command isn't found
    // again afterwards.
    Files::Delete(in);
    // A new stream also drops the words left over and the failed state in which the last command
    // may have ended.
    m_words = std::istringstream(*line);
    m_answer.clear();
    try {
      co_await Do();
    } catch (const std::exception& e) {
      // A bad number, such as one that std::stof refuses, thus becomes an answer and the player
      // goes on with the next command.
      m_answer = std::string(e.what()) + "\n";
    }
    Files::Write(m_folder + "/out", DescribePlayer() + m_answer);
  }
}

engine::Task<> ShellPlayer::Do() {
  static constexpr struct {
    std::string_view word;
    engine::Task<> (ShellPlayer::*act)();
  } kActs[] = {
      {"see", &ShellPlayer::See},     {"film", &ShellPlayer::Film},      {"tap", &ShellPlayer::TapThere},
      {"type", &ShellPlayer::Type},   {"drag", &ShellPlayer::DragThere}, {"back", &ShellPlayer::Back},
      {"open", &ShellPlayer::Open},   {"close", &ShellPlayer::Close},    {"wait", &ShellPlayer::Wait},
      {"moves", &ShellPlayer::Moves}, {"win", &ShellPlayer::Win},        {"lose", &ShellPlayer::Lose},
      {"hours", &ShellPlayer::Hours}, {"level", &ShellPlayer::Level},    {"state", &ShellPlayer::State},
      {"quit", &ShellPlayer::Quit},   {"both", &ShellPlayer::TapBoth},   {"quick", &ShellPlayer::TapQuickly},
      {"fold", &ShellPlayer::Fold},
  };
  const auto word = Next<std::string>();
  // Awaited here, so Do ends only when the act has ended, and what the act throws reaches the
  // catch in Play.
  for (const auto& each : kActs)
    if (each.word == word) co_return co_await (this->*each.act)();
  m_answer = "there is no such word: " + word + "\n";
}

template <class Value>
Value ShellPlayer::Next() {
  // A missing word gives an empty string or 0, and once one read has failed, the later ones fail
  // likewise until the stream is cleared. The methods use this to tell whether a word was there.
  Value value{};
  m_words >> value;
  return value;
}

engine::Task<> ShellPlayer::See() {
  if (const auto file = Next<std::string>(); !file.empty()) co_await TakePicture(file);
  m_answer = DescribeButtons();
}

engine::Task<> ShellPlayer::Film() {
  const auto name = Next<std::string>();
  const int pictures = Next<int>();
  const float apart = Next<float>();
  // After name, count and distance in time come two numbers for a tap, four for a drag, the word
  // move, or nothing. "film a 20 0.05 300 900" taps at 300, 900 and then films.
  if (Vec2 at, to; m_words >> at.x >> at.y) {
    if (m_words >> to.x >> to.y) {
      // Started and not awaited, so that the film shows the drag itself; a tap is over before the
      // first picture.
      Drag(FromPicture(at), FromPicture(to)).Start();
    } else {
      co_await Tap(FromPicture(at));
    }
  } else if (m_words.clear(); Next<std::string>() == "move") {  // no numbers there
    co_await LetMachinePlay(1, true);
  }
  co_await TakeFilm(name, pictures, apart);
}

// A first word that begins with a digit is a place in the picture, as in "tap 540 960"; anything
// else is the name of a button.
engine::Task<> ShellPlayer::TapThere() {
  const auto what = Next<std::string>();
  Vec2 at;
  if (!what.empty() && std::isdigit(static_cast<unsigned char>(what[0]))) {
    // Within braces the values are worked out from left to right, so x is taken from the word at
    // hand before y is read.
    at = FromPicture({std::stof(what), Next<float>()});
  } else if (const engine::Node* button = FindButton(what)) {
    at = engine::Canvas::MiddleOnScreen(*button);
  } else {
    m_answer = "no such button can be reached\n";
    co_return;
  }
  co_await Tap(at);
  co_await engine::Seconds(kUntilSeen);
}

engine::Task<> ShellPlayer::TapBoth() {
  // Each declarator is finished before the next begins, so the first word names the first button.
  const engine::Node *first = FindButton(Next<std::string>()), *second = FindButton(Next<std::string>());
  if (!first || !second) {
    m_answer = "they can't both be reached\n";
    co_return;
  }
  // Needs app:: because this method has the same name and would hide the function.
  co_await app::TapBoth(engine::Canvas::MiddleOnScreen(*first), engine::Canvas::MiddleOnScreen(*second));
  co_await engine::Seconds(kUntilSeen);
}

// Each of them is over within a frame or two.
engine::Task<> ShellPlayer::TapQuickly() {
  const engine::Node* button = FindButton(Next<std::string>());
  const int taps = Next<int>();
  if (!button) {
    m_answer = "no such button can be reached\n";
    co_return;
  }
  // Worked out once, before the first tap: all taps go to this place, even if the button moves or
  // goes away after one of them.
  const Vec2 at = engine::Canvas::MiddleOnScreen(*button);
  for (int i = 0; i < taps; ++i)
    for (auto kind : {engine::WindowEvent::Kind::PointerDown, engine::WindowEvent::Kind::PointerUp})
      engine::Input::Feed({.kind = kind, .position = at, .pointer = 0});
  co_await engine::Seconds(kUntilSeen);
}

engine::Task<> ShellPlayer::DragThere() {
  float place[4] = {};
  // Read in a loop to keep the order x, y, x, y; numbers left out stay 0.
  for (float& each : place) each = Next<float>();
  const Vec2 from{place[0], place[1]}, to{place[2], place[3]};
  co_await Drag(FromPicture(from), FromPicture(to));
  co_await engine::Seconds(kUntilSeen);
}

engine::Task<> ShellPlayer::Fold() {
  const float width = Next<float>();
  engine::Window::SetSize({width, Next<float>()});
  co_await engine::Seconds(kUntilSeen);
}

engine::Task<> ShellPlayer::Type() {
  std::string text;
  // Takes the rest of the line with its inner blanks, where Next would stop at the first one;
  // std::ws drops the blanks before it.
  std::getline(m_words >> std::ws, text);
  engine::Input::Feed({.kind = engine::WindowEvent::Kind::Text, .text = text});
  co_await engine::Seconds(kUntilSeen);
}

engine::Task<> ShellPlayer::Back() {
  PressBack();
  co_await engine::Seconds(kUntilSeen);
}

engine::Task<> ShellPlayer::Open() {
  const auto name = Next<std::string>();
  if (!ui::GUIManager::Instance().OpenUI(name)) m_answer = "there is no such window\n";
  co_await engine::Seconds(kUntilSeen);
}

engine::Task<> ShellPlayer::Close() {
  ui::GUIManager& windows = ui::GUIManager::Instance();
  // There may be no window to close; then the command just waits and answers as usual.
  if (ui::IUICtrlBase* top = windows.GetUI(windows.GetTopUIName())) top->Close();
  co_await engine::Seconds(kUntilSeen);
}

engine::Task<> ShellPlayer::Wait() { co_await engine::Seconds(Next<float>()); }

engine::Task<> ShellPlayer::Moves() { return MakeMoves(Next<int>()); }

engine::Task<> ShellPlayer::MakeMoves(int count) {
  if (LevelManager::Instance().IsReady()) co_return co_await LetMachinePlay(count);
  m_answer = "no move can be made now\n";
}

// Three of each target are enough.
engine::Task<> ShellPlayer::Win() {
  constexpr int kEnough = 3, kMoves = 60;
  auto* targets = LevelManager::Instance().IsReady() ? LevelManager::Instance().TargetDataList : nullptr;
  // Only ever lowers a target: 25 becomes 3, while 2 stays 2. With sixty moves at most the level
  // may still not be won.
  if (targets)
    for (config::TargetData& target : *targets) target.needCollect = std::min(target.needCollect, kEnough);
  co_await MakeMoves(kMoves);
  co_await engine::Seconds(1);
}

// Its last move is made now.
engine::Task<> ShellPlayer::Lose() {
  // With the limit at 1, the single move below uses up what is left.
  if (LevelManager::Instance().IsReady()) LevelManager::Instance().SetCurrentLevelLimit(1);
  co_await MakeMoves(1);
  co_await engine::Seconds(1);
}

engine::Task<> ShellPlayer::Hours() {
  GoAwayFor(Next<double>());
  co_await engine::Seconds(1);
}

engine::Task<> ShellPlayer::Level() {
  constexpr float kLongest = 10;
  const int number = Next<int>();
  const LevelManager& level = LevelManager::Instance();
  const auto isCurtainUp = [] { return !LoadingManager::Instance().IsInterluding(); };
  const auto hasBegun = [&] { return isCurtainUp() && level.OpenLevel == number && level.IsReady(); };
  // Waits for an earlier change of place to end, but for ten seconds at most, and then goes on in
  // either case.
  co_await engine::Until(isCurtainUp, kLongest);
  LevelRecord::DeleteRecordData();  // one that was cut off would go on in its place
  PlayLevel(number);
  // All three must hold at once: the curtain is up, the open level has this number, and it is
  // ready. If that takes longer than ten seconds, the answer says so.
  if (!co_await engine::Until(hasBegun, kLongest)) m_answer = "it isn't there, or a guide lies over it\n";
  co_await engine::Seconds(kUntilSeen);
}

// Has nothing to do, as each answer begins with how the player stands.
engine::Task<> ShellPlayer::State() { co_return; }

engine::Task<> ShellPlayer::Quit() {
  engine::Loop::Quit();
  co_return;
}

}  // namespace app
