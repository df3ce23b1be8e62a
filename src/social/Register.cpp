/*
 * Enters the table of bad words into the list of config tables by name.
 */
#include "config/TableFormat.h"
#include "core/Registration.h"
#include "social/WordFilter.h"

namespace social {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("BadWordTable", GameTable::BadWordTableAsset);
});

}  // namespace social
