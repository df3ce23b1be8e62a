#include "config/ContentSource.h"
#include "pack/AssetNames.h"
#include "pack/Roads.h"

namespace pack {

void PackTables(Packing& packing) {
  for (const char* folder : {"tables", "levels", "texts", "settings"}) {
    for (const std::string& file : packing.FilesIn(folder)) {
      packing.mistakes.Catch(packing.Shown(file), [&] {
        config::PackedFile packed = config::EncodeContent(file, packing.Read(file));
        packing.Add(packed.name, std::move(packed.bytes), file);
        if (file == "tables/IconTable.json") CheckAssetNames(*packing.ReadJson(file), file, packing);
      });
    }
  }
}

}  // namespace pack
