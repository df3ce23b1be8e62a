/*
 * Registers the festival table for loading by name, together with a check that lists rows which
 * can never be active.
 */
#include "activities/festivals/FestivalSkinTable.h"
#include "config/TableChecks.h"
#include "config/TableFormat.h"

namespace activities {

using config::GameTable::FestivalSkinTableAsset;

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("FestivalSkinTable", FestivalSkinTableAsset);
});

static std::vector<std::string> FindMistakes() {
  std::vector<std::string> mistakes;
  for (const FestivalSkinTableData& row : FestivalSkinTableAsset.Rows()) {
    // The end is exclusive, so a row that starts and ends at the same moment has no time at all. A
    // start equal to the default DateTime is one that couldn't be read.
    if (row.ParsedStartTime() >= row.ParsedEndTime() || row.ParsedStartTime() == core::DateTime())
      mistakes.push_back("festival " + std::to_string(row.id) + " never is");
  }
  return mistakes;
}

const core::Registration<config::TableChecks> s_checks([](config::TableChecks& checks) {
  checks.Add({"FestivalSkinTable"}, &FindMistakes);
});

}  // namespace activities
