#include "config/Register.h"

#include "config/TableFormat.h"
#include "config/tables/AINamesTable.h"
#include "config/tables/AppConstConfigTable.h"
#include "config/tables/AudiosTable.h"
#include "config/tables/DictionaryTable.h"
#include "config/tables/FixHouseTables.h"
#include "config/tables/GlobalConfigTable.h"
#include "config/tables/IconTable.h"
#include "config/tables/InterludeTables.h"
#include "config/tables/LevelTables.h"
#include "config/tables/OpeningMovieSubtitleTable.h"
#include "config/tables/QualitySettingTable.h"
#include "config/tables/VibrateTable.h"

// The folders with tables. One that a partial build leaves out (-DONLY) is null here, hence weak.
namespace board {
[[gnu::weak]] void RegisterTables(config::TableList& tables);
}
namespace boosters {
[[gnu::weak]] void RegisterTables(config::TableList& tables);
}
namespace level {
[[gnu::weak]] void RegisterTables(config::TableList& tables);
}
namespace rewards {
[[gnu::weak]] void RegisterTables(config::TableList& tables);
}
namespace ui {
[[gnu::weak]] void RegisterTables(config::TableList& tables);
}

namespace config {

void RegisterTables(TableList& tables) {
  using namespace GameTable;
  tables.Add("AINamesTable", GameTable::AINamesTable);
  tables.Add("AudiosTable", AudiosTableAsset);
  tables.Add("FixHouseAreasTable", GameTable::FixHouseAreasTable);
  tables.Add("FixHouseDialogContentTable", FixHouseDialogContentTableAsset);
  tables.Add("FixHouseDialogTable", FixHouseDialogTableAsset);
  tables.Add("FixHouseStepTable", GameTable::FixHouseStepTable);
  tables.Add("FixHouseTable", FixHouseTableAsset);
  tables.Add("GlobalConfigTable", GlobalConfigAsset);
  tables.Add("IconTable", IconTableAsset);
  tables.Add("InterludeChangeStateTable", InterludeChangeStateTableAsset);
  tables.Add("InterludeResourcesTable", InterludeResourcesTableAsset);
  tables.Add("OpeningMovieSubtitleTable", GameTable::OpeningMovieSubtitleTable);
  tables.Add("VibrateTable", VibrateTableAsset);

  static AppConstConfigTable appConstants;  // GlobalConfig reads them itself; here for tools/pack
  tables.AddOnDemand("appconstconfig", appConstants);
  tables.AddOnDemand("DictionaryMapTable", DictionaryMapTableAsset);
  tables.AddOnDemand("LevelColorTable_enDefaultLevel", LevelColorTableAsset);
  tables.AddOnDemand("LevelColorTable_enInfiniteLevel", InfiniteLevelColorTableAsset);
  tables.AddOnDemand("LevelConfigTable", LevelConfigTableAsset);
  tables.AddOnDemand("LevelPredictionTable", LevelPredictionTableAsset);
  tables.AddOnDemand("QualitySettingTable", QualitySettingTableAsset);
  tables.AddOnDemand("SingleLevelTestTable", CMSTestTableAsset);
}

void RegisterAllTables(TableList& tables) {
  for (auto* folder : {&RegisterTables, &board::RegisterTables, &boosters::RegisterTables,
                       &level::RegisterTables, &rewards::RegisterTables, &ui::RegisterTables}) {
    if (folder) folder(tables);
  }
}

}  // namespace config
