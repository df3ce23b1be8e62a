/*
 * Makes the pieces that fall into the board at one feed cell. RandomBlocker() takes the first
 * source that gives something: a piece kept from the board before, a recorded or special one, the
 * spawner's drop, and at last a colour from ChooseColor(). That asks the steering and the spawner
 * first, then goes by a plan, a line of five or a draw by probability; a colour of 0 means none in
 * these steps. The spawner and the level's Colors are keyed by the feed's guid, while the log uses
 * the entry's own.
 */
#include "board/cells/EntryTiled.h"

#include <algorithm>

#include "board/blockers/core/BlockerManager.h"
#include "board/cells/ComposableColor.h"
#include "board/falling/DropColors.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/progress/ProgressSteering.h"
#include "config/level/LevelTiledData.h"

namespace board {
namespace {

using D = Direction;

// Matches of one move. Steered on and on, the same pieces could come in, match and go for ever.
constexpr int kMostSteered = 12;

// An empty cell answers with the colour that the steering plans for it, so cells still to be
// filled count as well.
int TiledColor(const Tiled* tiled) {
  if (!tiled || !tiled->IsValidTiled()) return 0;
  return tiled->CanMoveBlocker ? std::max(tiled->CanMoveBlocker->Color(), 0)
                               : Level().Steering().PlannedColor(tiled);
}

// The first piece at or below a cell.
int ColorBelow(Tiled* start) {
  Tiled* cell = start;
  while (cell && !cell->CanMoveBlocker) {
    Tiled* next = cell->GetNextTiled();
    // Stops where the way is blocked or comes back to the start; an empty cell there gives its
    // planned colour.
    if (!next || next == start || !next->CheckCanArriveFromLineTiled(cell, true)) break;
    cell = next;
  }
  return TiledColor(cell);
}

}  // namespace

EntryTiled::EntryTiled(TiledMap& map, Tiled& feed)
    : Tiled(map, feed.Row(), feed.Col(), feed.Guid() + TiledMap::ENTRY_GUID_OFFSET), m_feed(feed) {}

// One step beyond the cell that it feeds, against the way that falls.
void EntryTiled::Refresh(const config::LevelTiledData& record) {
  // The falling way is read from the feed, so the feed must be refreshed before its entry.
  m_record = &record;
  m_valid = true;
  m_fallingDir = m_feed.FallingDir();
  // A feed in row 0 that falls down puts the entry in row -1, one HEIGHT above the board's top
  // row.
  m_row = m_feed.Row() + (m_fallingDir == D::Up                                 ? 1
                          : m_fallingDir == D::Left || m_fallingDir == D::Right ? 0
                                                                                : -1);
  m_col = m_feed.Col() + (m_fallingDir == D::Left ? 1 : m_fallingDir == D::Right ? -1 : 0);
  m_localPosition = engine::Vec3(float(m_col) * WIDTH, float(-m_row) * HEIGHT);
  PrevTiledGuid = -1;
  NextTiledGuid = m_feed.Guid();
  EnterPoint = nullptr;
  CurDropCount = 0;
  m_specialDropIndex = 0;
}

bool EntryTiled::RandomBlocker() {
  // The cell holds one piece; making another now would overwrite it.
  if (CanMoveBlocker) return false;
  TiledMap& map = m_map;
  LevelContext& level = Level();
  const int feed = m_feed.Guid();
  Blocker* piece = MakePreSpawned();
  // Asked before the recorded and special pieces, but used only if they give none.
  const std::optional<int> drop = piece ? std::nullopt : map.Spawner().Spawner(feed);

  if (!piece) piece = level.Log().HasSeedData() ? MakeRecorded() : MakeSpecialDrop();
  if (!piece && drop) {
    const BlockScriptableData* row = GetBlockData(*drop);
    const bool isWrapper = row && row->HasAction(FirstActionType::Sticky);
    // A sticky drop wraps a base colour, so that is chosen now and handed to Build(); other drops
    // pass -1.
    int inside = isWrapper ? map.Spawner().DropBaseColor(feed) : -1;
    piece = BlockerManager::Instance().Build(*drop, this, inside);
    map.Spawner().UpdateData(*drop, feed);
    // A drop that isn't a chosen colour ends the feed's run of one colour, which
    // ChooseByProbability() would otherwise go on with.
    level.Colors.ResetDropSameColorInfo(feed);
    level.Log().AddDropped(Guid(), *drop);
  } else if (!piece) {
    int color = ChooseColor();
    piece = BlockerManager::Instance().Build(color, this);
    level.Colors.SetDropSameColorInfo(feed, color);
    level.Log().AddDropped(Guid(), color);
  }
  CanMoveBlocker = piece;
  piece->SetLocalPosition(m_localPosition);
  piece->ChangeSortLayer("EntryMask01");
  ++CurDropCount;
  return true;
}

// Left over from the board before.
Blocker* EntryTiled::MakePreSpawned() {
  const auto next = m_map.TryDequeuePreSpawn(m_feed.Col());
  return next ? BlockerManager::Instance().BuildAgain(*next, this) : nullptr;
}

Blocker* EntryTiled::MakeRecorded() {
  std::optional<int> id = Level().Log().DroppedBlockerId(Guid());
  if (!id) return nullptr;
  m_map.Spawner().UpdateData(*id, m_feed.Guid());
  Level().Colors.ResetDropSameColorInfo(m_feed.Guid());
  return BlockerManager::Instance().Build(*id, this);
}

Blocker* EntryTiled::MakeSpecialDrop() {
  const auto& list = m_record->specialDropList;
  // The index moves on with each piece made and goes back to 0 in Refresh(), so the list is gone
  // through once between refreshes.
  if (m_specialDropIndex >= list.size()) return nullptr;
  Level().Colors.ResetDropSameColorInfo(m_feed.Guid());
  return BlockerManager::Instance().Build(list[m_specialDropIndex++], this);
}

int EntryTiled::ChooseColor() {
  LevelContext& level = Level();
  DropSteering& steering = level.Steering();
  if (int color = steering.TryGetNearDefeatSameColorDropId(m_feed.Col())) return color;
  Tiled* landing = GetTargetArriveTiled();
  if (int color = steering.TryGetAreaConposeID(landing)) return color;
  if (int color = m_map.Spawner().DropBaseColor(m_feed.Guid()); color > 0) return color;
  if (!level.Colors.CheckIsDropSameColor() || level.CombCount() > kMostSteered)
    return level.Colors.RandomID();

  if (steering.HasPlan() && landing) {
    if (int color = steering.PlannedColor(landing)) return color;
    // This empties the shared list before it adds to it, so it has to come before the planned
    // colour beside the landing cell is forbidden.
    ForbidFirst();
    if (const ProgressSteering* planned = Steered())
      level.Colors.AddForbidDropColor(planned->PlannedColorBeside(*landing));
    return level.Colors.RandomID(level.Colors.ForbidDropColorList());
  }
  if (int color = ComposeColor(landing)) return color;
  return ChooseByProbability(landing);
}

// Helps a lollipop to come about, or keeps it from that, as the level is set.
int EntryTiled::ComposeColor(const Tiled* landing) const {
  LevelContext& level = Level();
  using Type = SameColorDropConfigType;
  const Type type = level.Colors.ConfigType;
  const bool helps = type == Type::DropSameColorBlockAuto || type == Type::DropSameColorBlockManual;
  if (level.IsTargetCompleted || (!helps && type != Type::DeductSameColorBlockManual)) return 0;
  // Manual help leaves out lines that need no move; the other two types count them.
  int color = FindComposableColor(landing, m_feed, type != Type::DropSameColorBlockManual);
  // For a found colour 3, helping returns 3, while deducting draws with 3 forbidden.
  return color == 0 || helps ? color : level.Colors.RandomID(std::vector<int>{color});
}

// The colour that came in here last, again and again, or one that its neighbours lack.
int EntryTiled::ChooseByProbability(Tiled* landing) {
  LevelContext& level = Level();
  DropColors& colors = level.Colors;
  const bool controlsFirst = level.Steering().IsFirstBlockControlSwitch();
  const float repeats = colors.GetDropSameColorProbability(CurDropCount);
  int last = colors.DropSameColorInfo(m_feed.Guid());
  int color = 0;
  // With repeats at 0.3 a roll of 0.2 brings the last colour again, and 0.5 goes on to the next
  // rule.
  if (repeats >= level.RandomRange(0.0f, 1.0f)) {
    color = last ? last : controlsFirst ? ColorBelow(&m_feed) : 0;
  } else if (colors.NewDropRuleProbability > 0 &&
             level.RandomRange(0.0f, 1.0f) <= colors.NewDropRuleProbability) {
    if (ProgressSteering* steering = Steered()) steering->OnNewDropRule();
    colors.ResetForbidDropColorList();
    if (last) {
      colors.AddForbidDropColor(last);
      ForbidBeside(landing);
    } else if (controlsFirst) {
      ForbidFirst();
    }
    if (!colors.ForbidDropColorList().empty()) {
      color = colors.RandomID(colors.ForbidDropColorList());
      colors.ResetForbidDropColorList();
    }
  } else if (!last && controlsFirst && landing) {
    last = TiledColor(landing->GetNeighborBottom());
  }
  // A colour that the level doesn't hold is replaced by a draw that is given last and repeats.
  return colors.IsContainCurrentColor(color) ? color : colors.RandomID(last, repeats);
}

// Where the next piece will come to rest: as far down as the way is free, above those that still fall.
Tiled* EntryTiled::GetTargetArriveTiled() const {
  Tiled* cell = &m_feed;
  int falling = 0;
  for (int i = 0; i < m_map.TiledCount(); ++i) {
    Tiled* next = cell->GetNextTiled();
    if (!next || next == &m_feed || !next->CheckCanArriveFromLineTiled(cell, false)) break;
    if (next->CanMoveBlocker) {
      if (!next->CanMoveBlocker->Falling) break;
      ++falling;
    }
    cell = next;
  }
  // The falling pieces will fill the lowest free cells, so the walk goes back one cell for each.
  // With three cells free below the feed and two falling pieces among them, it returns the first
  // of the three. The steps may run out and give null.
  for (; falling > 0 && cell; --falling) cell = cell->GetPrevTiled();
  return cell;
}

void EntryTiled::ForbidBeside(const Tiled* landing) {
  if (!landing || !landing->IsValidTiled()) return;
  for (D side : {D::Right, D::Left})
    Level().Colors.AddForbidDropColor(TiledColor(landing->LocalNeighbor(side)));
}

void EntryTiled::ForbidFirst() {
  DropColors& colors = Level().Colors;
  colors.ResetForbidDropColorList();
  const Tiled* landing = GetTargetArriveTiled();
  if (!landing || !landing->IsValidTiled()) return;
  const int right = TiledColor(landing->LocalNeighbor(D::Right)),
            left = TiledColor(landing->LocalNeighbor(D::Left));
  const int below = ColorBelow(m_feed.GetNextTiled());
  // All three of a level's colours: one has to come.
  const bool isAll = right && left && below && right != left && right != below && left != below &&
                     colors.ColorLimitList().size() == 3;
  // With 1 on the left, 2 on the right and 3 below, only 3 is forbidden, so a side colour can
  // still come.
  if (!isAll) ForbidBeside(landing);
  colors.AddForbidDropColor(below);
}

}  // namespace board
