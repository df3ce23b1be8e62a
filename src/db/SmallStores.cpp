/*
 * Makes and destroys the small stores in one place, not wherever their header is included.
 */
#include "db/SmallStores.h"

namespace db {

BuffDB::BuffDB() = default;
BuffDB::~BuffDB() = default;
MissionDB::MissionDB() = default;
MissionDB::~MissionDB() = default;
CMSDB::CMSDB() = default;
CMSDB::~CMSDB() = default;
HotfixDB::HotfixDB() = default;
HotfixDB::~HotfixDB() = default;

}  // namespace db
