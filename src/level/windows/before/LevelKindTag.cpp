/*
 * Turns the kind of a level into words from the string table; a kind without a name gives 0, and
 * then the whole node is hidden.
 */
#include "level/windows/before/LevelKindTag.h"

#include "config/GameTable.h"

namespace level {

static int NameOf(LevelKind kind) {
  switch (kind) {
    case LevelKind::Hard:
      return 910803;
    case LevelKind::SuperHard:
      return 910804;
    case LevelKind::OneHitWin:
      return 910805;
    default:
      return 0;
  }
}

void LevelKindTag::Show(LevelKind kind) {
  const int name = NameOf(kind);
  GetNode().SetActive(name != 0);
  if (name) label->text = config::GameTable::GetStr(name);
}

}  // namespace level
