/*
 * Ties each table object of this folder to the asset name of the file that fills it. The callback
 * goes into a core::Registration and fills a TableList: Add for tables read at start-up,
 * AddOnDemand for those read when something asks for them. Both turn a line into a TableConfig,
 * which holds the name, the table's address and the functions made for its type. No row is read
 * here; loading writes through that address later.
 */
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
#include "core/Registration.h"

namespace config {

const core::Registration<TableList> s_tables([](TableList& tables) {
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

  // TableConfig keeps only a bare pointer, so the table must outlive this callback; static makes
  // it do so.
  static AppConstConfigTable appConstants;  // GlobalConfig reads them itself; here for tools/pack
  tables.AddOnDemand("appconstconfig", appConstants);
  tables.AddOnDemand("DictionaryMapTable", DictionaryMapTableAsset);
  tables.AddOnDemand("LevelColorTable_enDefaultLevel", LevelColorTableAsset);
  tables.AddOnDemand("LevelColorTable_enInfiniteLevel", InfiniteLevelColorTableAsset);
  tables.AddOnDemand("LevelConfigTable", LevelConfigTableAsset);
  tables.AddOnDemand("LevelPredictionTable", LevelPredictionTableAsset);
  tables.AddOnDemand("QualitySettingTable", QualitySettingTableAsset);
  // The string picks the file and the object only receives its rows, so the two names need not
  // match.
  tables.AddOnDemand("SingleLevelTestTable", CMSTestTableAsset);
});

}  // namespace config
