// Content that was fetched: a package is checked and joined to the others, and its levels are read.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/base/Format.h"
#include "engine/content/Content.h"
#include "engine/content/Package.h"

namespace {

std::string WritePackage(int files, const std::string& folder) {
  engine::PackageWriter writer;
  std::string bytes(2000, ' ');
  for (int i = 0; i < files; ++i) {
    for (size_t at = 0; at < bytes.size(); ++at) bytes[at] = char(at * 2654435761u >> (i % 16));
    writer.Add(engine::Format("{}/{:06}", folder, i), bytes);
  }
  const std::string path = (std::filesystem::temp_directory_path() / ("bench_" + folder + ".pack")).string();
  writer.Write(path);
  return path;
}

void MountPackage(benchmark::State& state) {
  const std::string path = WritePackage(int(state.range(0)), "many");
  for (auto _ : state) {
    engine::MountPackage(engine::Package::Open(path));
    engine::UnmountPackage(path);
    engine::FreeUnmounted();
  }
  std::filesystem::remove(path);
}
BENCHMARK(MountPackage)->Arg(100)->Arg(10000)->Unit(benchmark::kMillisecond);

// Through as many packages as lie over the one that holds it.
void FindLevel(benchmark::State& state) {
  engine::Content::Reset();
  const std::string levels = WritePackage(150, "levels"), other = WritePackage(50, "art");
  engine::Content::Mount(levels);
  for (int i = 0; i < state.range(0); ++i) engine::Content::Mount(other);
  int level = 0;
  for (auto _ : state)
    benchmark::DoNotOptimize(engine::Content::Find(engine::Format("levels/{:06}", ++level % 150)));
  engine::Content::Reset();
  std::filesystem::remove(levels);
  std::filesystem::remove(other);
}
BENCHMARK(FindLevel)->Arg(0)->Arg(30);

}  // namespace
