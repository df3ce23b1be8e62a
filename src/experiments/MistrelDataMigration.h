#pragma once
// Earlier releases kept the settings of experiments in a folder of their own, under other names. They become
// those of today, so that a player stays in the group that they are in.

namespace experiments::MistrelDataMigration {

// At each start, before anything reads the settings. The old ones go once all of them could be taken over;
// else they stay for the next start. Settings of today are never written over.
void MigrateIfNeeded();

}  // namespace experiments::MistrelDataMigration
