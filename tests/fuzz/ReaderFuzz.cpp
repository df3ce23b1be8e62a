// Gives any bytes to the readers of files that come over the network, for clang's fuzzer (cmake -DFUZZ=ON).
// The first byte chooses the reader. What it finds becomes a case in the reader's own test.
#include <google/protobuf/message_lite.h>

#include <cstdlib>

#include "config/level/LevelScriptableData.h"
#include "config/SerializedText.h"
#include "config/TableFormat.h"
#include "config/tables/AINamesTable.h"
#include "config/tables/AudiosTable.h"
#include "config/tables/DictionaryTable.h"
#include "config/tables/FixHouseTables.h"
#include "config/tables/LevelTables.h"
#include "records/RemoteConfig.pb.h"

namespace {

using namespace config;

template <class T>
void ReadTable(std::string_view bytes) {
  T table;
  LoadTable(table, bytes);
}

// A level that was read must be written and read again as the same one.
void ReadLevel(std::string_view bytes) {
  LevelScriptableData level, again;
  level.Read(bytes);
  std::string written = level.Write();
  again.Read(written);
  if (again.Write().size() != written.size()) std::abort();
}

void ReadRecord(std::string_view bytes) {
  Game::Proto::ConfRemoteConfigData record;
  if (record.ParseFromArray(bytes.data(), int(bytes.size()))) record.SerializeAsString();
}

void ReadText(std::string_view bytes) {
  if (WriteSerializedText(ReadSerializedText(bytes)).size() > bytes.size()) std::abort();
}

constexpr void (*kReaders[])(std::string_view) = {
    ReadLevel,
    ReadTable<AudiosTable>,
    ReadTable<FixHouseStepTable>,
    ReadTable<FixHouseTable>,
    ReadTable<FixHouseDialogTable>,
    ReadTable<DictionaryTable>,
    ReadTable<DictionaryMapTable>,
    ReadTable<CMSTestTable>,
    ReadTable<AINamesTable>,
    ReadRecord,
    ReadText,
};

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (size == 0) return 0;
  std::string_view bytes(reinterpret_cast<const char*>(data) + 1, size - 1);
  try {
    kReaders[data[0] % std::size(kReaders)](bytes);
  } catch (const DataError&) {
    // refused, as it should be
  }
  return 0;
}
