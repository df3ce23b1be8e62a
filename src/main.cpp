#include <cstdio>
#include <exception>
#include <stdexcept>

#include "app/AppFacade.h"
#include "app/AppStateManager.h"
#include "app/LevelEntry.h"
#include "app/StartOptions.h"
#include "engine/base/Format.h"
#include "engine/draw/Drawing.h"
#include "engine/Engine.h"
#include "engine/files/Files.h"
#include "engine/loop/Loop.h"
#include "ui/core/GUIManager.h"
#include "ui/core/WindowList.h"

namespace {

using app::StartOptions;

constexpr float kBetweenPictures = 0.05f;  // of a film, in seconds

// What the options ask for once the player is at home.
engine::Task<> FollowOptions(StartOptions options) {
  auto atHome = [] { return app::AppStateManager::Instance().IsMainState(); };
  co_await engine::Until(atHome);
  const bool isChosen = options.trial.empty() ? options.level && app::ChooseLevel(options.level, options.seed)
                                              : app::ChooseTrial(options.trial, options.seed);
  if (isChosen) {
    app::AppStateManager::Instance().SwitchState(app::ENState::enPrepare);
  }
  if (options.window == "?") {
    for (const std::string& name : ui::WindowList::All().Names()) std::puts(name.c_str());
    engine::Loop::Quit();
  } else if (!options.window.empty() && !ui::GUIManager::Instance().OpenUI(options.window)) {
    std::fprintf(stderr, "There is no window %s; --window ? lists them.\n", options.window.c_str());
  }
  if (options.picture.empty()) co_return;
  co_await engine::Seconds(options.after);
  if (options.film == 0) engine::Files::Write(options.picture, engine::Drawing::Capture().ToPng());
  for (int i = 1; i <= options.film; ++i) {
    engine::Files::Write(engine::Format("{}.{:02}.png", options.picture, i),
                         engine::Drawing::Capture().ToPng());
    co_await engine::Seconds(kBetweenPictures);
  }
  engine::Loop::Quit();
}

}  // namespace

int main(int argc, char** argv) {
  const StartOptions options = StartOptions::Read(argc, argv);
  try {
    if (!options.data.empty()) {
      engine::Files::SetPersistentFolder(options.data);
    } else if (options.headless || options.offscreen) {
      engine::Files::UseFolderOfThisRun();
    }
    if (!engine::Files::TakePersistentFolder()) {
      throw std::runtime_error("The game is running already.");
    }
    engine::Engine::Start({
        .headless = options.headless,
        .window = {.title = "Match",
                   .width = options.width,
                   .height = options.height,
                   .offscreen = options.offscreen},
        .packages = {options.pack},
        .sound = !options.silent && !options.offscreen,
    });
    app::AppFacade::Instance().OnStart().Start();
    FollowOptions(options).Start();
    engine::Engine::Run();
    engine::Engine::Stop();
  } catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    return 1;
  }
  return 0;
}
