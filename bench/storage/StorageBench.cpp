// A step in which an event changes much, and the write that follows a second later: 10 ms at most.
#include <benchmark/benchmark.h>

#include "db/Database.h"
#include "engine/files/Files.h"
#include "storage/StorageManager.h"
#include "storage/TestData.h"

namespace {

using namespace storage;

void Open() {
  engine::Files::SetPersistentFolder("/tmp/match3-bench");
  StorageManager::Instance().SetSharedConnection(db::OpenDatabase(db::GamesPath()));
}

void BM_ThousandChangesAndTheirCommit(benchmark::State& state) {
  Open();
  TestData& data = TestData::Instance();
  data.otherDataList.Clear();
  for (int i = 0; i < 100; ++i) data.otherDataList.Add().idList.Add(i);
  int n = 0;
  for (auto _ : state) {
    for (int i = 0; i < 250; ++i) {
      data.testInt = ++n;
      data.testFloat += 1;
      data.otherData->tmpData->index = n;
      data.otherDataList[i % 100].id = n;  // the whole list is stored, once
    }
    StorageManager::Instance().Commit();
  }
  StorageManager::Instance().Dispose();
}
BENCHMARK(BM_ThousandChangesAndTheirCommit)->Unit(benchmark::kMillisecond);

}  // namespace
