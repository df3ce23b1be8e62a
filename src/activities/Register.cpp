#include "core/Register.h"
#include "activities/ActivityTables.h"
#include "activities/track/TrackPage.h"
#include "config/TableFormat.h"

namespace activities {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  using namespace config::GameTable;
  tables.Add("TimeActivityControllerTable", TimeActivityControllerTableAsset);
  tables.Add("TimeActivityExtendTable", TimeActivityExtendTableAsset);
  tables.Add("TimeActivityGroupTable", TimeActivityGroupTableAsset);
  tables.Add("TimeActivityOpenConfigTable", TimeActivityOpenConfigTableAsset);
});

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<TrackStageStateHandle>("TrackStageStateHandle");
});

}  // namespace activities
