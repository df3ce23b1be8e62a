#pragma once
// Opening a database file that may have suffered. What a player has stored is never thrown away: only a file
// that SQLite itself calls damaged is set aside, and every row that can still be read goes into its
// successor. Tables with gaps are filled up from the last copy.
#include <memory>
#include <string>
#include <vector>

#include "db/Sqlite.h"

namespace db {

std::string GamesPath();  // the game database, games.db in the persistent folder

// Tries again for about two seconds where the cause may pass. Null when it stays closed. Each failure on the
// way is logged, and added to `failures`.
std::shared_ptr<SqliteConnection> OpenDatabase(const std::string& path,
                                               std::vector<SqliteException>* failures = nullptr);

// Brings what was committed into the file itself, through a connection of its own: whoever uses the database
// meanwhile isn't held up. Connections leave that to this, as it waits for the disk.
void Checkpoint(const SqliteConnection& connection);

// Keeps a copy beside the file, for the day on which it is damaged. Away from the main thread: it takes a
// while.
void KeepCopy(const SqliteConnection& connection);
void DeleteCopy(const SqliteConnection& connection);  // what it holds is nobody's any more

}  // namespace db
