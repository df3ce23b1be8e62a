/*
 * Builds team and member records from the server's JSON, cutting a team's name and intro to their
 * longest allowed length.
 */
#include "social/teams/TeamRecords.h"

#include "engine/base/LooseFields.h"
#include "social/WordFilter.h"

namespace social {

M3UnionItem M3UnionItem::From(const engine::Json& row) {
  auto team = engine::ReadLoosely<M3UnionItem>(row);
  team.clan_name = engine::CutText(std::move(team.clan_name), kLongestName);
  team.intro = engine::CutText(std::move(team.intro), kLongestText);
  return team;
}

M3UnionMember M3UnionMember::From(const engine::Json& row) {
  M3UnionMember member;
  // The player's common data is read separately, as FIELDS here names only the member's own.
  member.Read(row);
  engine::ReadLoosely(row, member);
  return member;
}

}  // namespace social
