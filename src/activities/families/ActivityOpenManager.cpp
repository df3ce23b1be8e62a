/*
 * Splits a list of row ids at its commas and sends the positive ones on, one notification for each
 * id.
 */
#include "activities/families/ActivityOpenManager.h"

#include "activities/families/TimeSyntaxActivityManagerBase.h"
#include "db/ActivityDB.h"

namespace activities {

void ActivityOpenManager::Init() { Announce("1602,1701"); }

void ActivityOpenManager::Announce(const std::string& rowIds) {
  for (int id : db::ActivityDB::SplitIds(rowIds, ',')) {
    if (id > 0) core::EventDispatcher::Notify(event::OnTimeSyntaxActivityInitData, id);
  }
}

}  // namespace activities
