// Reading a value of a poster: as fast from what experiments keep as from the shipped file.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/content/Content.h"
#include "engine/files/Files.h"
#include "engine/loop/Loop.h"
#include "experiments/ExperimentTopics.h"
#include "experiments/VxSDK.h"
#include "level/windows/end/AddMovesPosters.h"

namespace {

// Both instances do the same setup, SDK included, and differ only in the topics that the poster
// reads from, so their times can be compared.
template <class Topics>
void ReadPoster(benchmark::State& state) {
  const auto package = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content/game.pack";
  if (!std::filesystem::exists(package)) return state.SkipWithError("build the target content first");
  engine::Content::Mount(package.string());
  engine::Files::UseFolderOfThisRun();
  experiments::VxSDK& sdk = experiments::VxSDK::Instance();
  sdk.Initialize({.LocalConfig = std::string(engine::Content::Find("settings/localData").value_or("")),
                  .KeyPicture = std::string(engine::Content::Find("settings/localKey").value_or(""))});
  // The SDK gets ready while the loop runs, so the loop is driven until it reports so, with a
  // bound on the wait.
  engine::Loop::RunUntil([&] { return sdk.IsInit(); }, 10'000'000);
  Topics topics;
  // The topics are a local object that is registered by address, so the pointer is set back to
  // null before the function returns.
  config::RemoteTopics::SetCurrent(&topics);
  const auto& poster = level::Poster_LevelAddStepsControl::Instance();
  for (auto _ : state) benchmark::DoNotOptimize(poster.Switch(true));
  config::RemoteTopics::SetCurrent(nullptr);
  sdk.Close();
}
BENCHMARK(ReadPoster<config::ShippedTopics>);
BENCHMARK(ReadPoster<experiments::ExperimentTopics>);

}  // namespace
