#include <malloc.h>

#include <cstdio>
#include <cstdlib>
#include <exception>
#include <stdexcept>

#include "app/AppFacade.h"
#include "app/StartGuard.h"
#include "config/GameTable.h"
#include "core/utils/Texts.h"
#include "engine/Engine.h"
#include "engine/files/Files.h"
#include "trial/FollowOptions.h"

// What pictures took while they were read goes back to the system at once, instead of being kept for the next ones.
static void GiveLargeBlocksBack() {
#ifdef __GLIBC__
  mallopt(M_MMAP_THRESHOLD, 256 << 10);
#endif
}

// On Android the process outlives this, and the next start would run in what is left of the last one.
static int End(int result) {
#ifdef __ANDROID__
  std::_Exit(result);
#endif
  return result;
}

int main(int argc, char** argv) {
  GiveLargeBlocksBack();
  const app::StartOptions options = app::StartOptions::Read(argc, argv);
  try {
    if (!options.data.empty()) {
      engine::Files::SetPersistentFolder(options.data);
    } else if (options.headless || options.offscreen || !options.event.empty()) {
      engine::Files::UseFolderOfThisRun();
    }
    if (!engine::Files::TakePersistentFolder()) {
      throw std::runtime_error("The game is running already.");
    }
    const auto packages = core::Utils::Split(options.pack, ",");
    engine::Engine::Start({
        .headless = options.headless,
        .window = {.title = "Match",
                   .width = options.width,
                   .height = options.height,
                   .offscreen = options.offscreen},
        .packages = {packages.begin(), packages.end()},
        .sound = !options.silent && !options.offscreen,
    });
    app::PrepareOptions(options);
    app::StartGuard::Run(app::AppFacade::Instance().OnStart());
    app::FollowOptions(options).Start();
    engine::Engine::Run();
    engine::Engine::Stop();
    if (!app::StartGuard::Failure().empty()) throw std::runtime_error(app::StartGuard::Failure());
  } catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    if (!options.headless && !options.offscreen) {
      constexpr int kTitle = 953023;
      const std::string title = config::GameTable::GetStr(kTitle);  // unless its texts are what is missing
      engine::Window::ShowMessage(title.empty() ? "The game can't start" : title.c_str(), e.what());
    }
    return End(1);
  }
  return End(0);
}
