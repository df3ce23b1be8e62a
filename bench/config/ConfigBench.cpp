// Limits: a table of 10,000 rows 5 ms, a level file 0.2 ms; both at -O2.
#include <benchmark/benchmark.h>

#include "config/level/LevelSource.h"
#include "config/TableFormat.h"
#include "config/tables/IconTable.h"

namespace {

using namespace config;

void LoadTableOf10000Rows(benchmark::State& state) {
  BinaryHelper file;
  constexpr int kRows = 10000;
  // The row count goes first, then for each row its id and two strings. LoadTable takes the bytes
  // in this order.
  file.Write(kRows);
  for (int id = 1; id <= kRows; ++id) {
    file.Write(id);
    file.Write("element_common_" + std::to_string(id));
    file.Write("element_shadow_" + std::to_string(id));
  }
  Table<IconTableData> table;
  for (auto _ : state) LoadTable(table, file.GetBytes());
}
BENCHMARK(LoadTableOf10000Rows)->Unit(benchmark::kMillisecond);

void ReadLevel(benchmark::State& state) {
  std::string source = "moves 20\nboard\n";
  // Nine cells to a row, some bare and some with marks, so the level holds more than plain pieces.
  for (int row = 0; row < LevelScriptableData::MAX_ROW; ++row) source += "r1, .#; |b .: . g2 . .; .\n";
  // Parsing and writing happen once, here; the loop times only Read on the written form.
  std::string file = ParseLevel(source).Write();
  LevelScriptableData level;
  for (auto _ : state) level.Read(file);
}
BENCHMARK(ReadLevel)->Unit(benchmark::kMillisecond);

}  // namespace
