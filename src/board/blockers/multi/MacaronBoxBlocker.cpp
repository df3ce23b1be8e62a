/*
 * Keeps a box whose parts each stand for one macaron with a colour of its own. While it is shut a
 * hit only opens it; after that each hit takes one out. A match beside the box comes in through
 * OnMatchBeside, which notes the fitting macaron in m_chosen for DestroyCom, while other hits draw
 * by lot. The colours live both in the parts and in m_colors, which is what the memory keeps.
 */
#include "board/blockers/multi/MacaronBoxBlocker.h"

#include <algorithm>

#include "board/blockers/core/BlockerMemory.h"
#include "board/blockers/core/ColorName.h"
#include "board/blockers/core/StageIcon.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

constexpr int kSoundMacaron = 106, kSoundMacaronBoxOpens = 234;

// The level may say it for each cell; else the colours of the level follow each other.
int MacaronColor(const Tiled& tiled, int index) {
  for (const config::LevelBlockData& entry : tiled.TiledTableData().blockDataList) {
    // Macaron ids are shifted onto the base colours, so marcaron_a_id becomes baseredid. Entries
    // that land outside the base colours are skipped.
    const int color = entry.id - BlockerID::marcaron_a_id + BlockerID::baseredid;
    if (IsBaseBlock(color)) return color;
  }
  const std::vector<int>& colors = Level().CurrentLevelScriptableData->ColorLimitList;
  // With 3 colours in the list, index 3 falls back to baseredid + 3.
  return index < int(colors.size()) ? colors[size_t(index)] : BlockerID::baseredid + index;
}

}  // namespace

void MacaronBoxBlocker::Reborn(int id, int parent) {
  FilledBoxBlocker::Reborn(id, parent);
  m_isOpen = false;
  m_colors.fill(-1);
  m_chosen = -1;
}

void MacaronBoxBlocker::Remember(BlockerMemory& memory) {
  memory("IsOpen", m_isOpen);
  for (int i = 0; i < kMostThings; ++i) memory(ThingName(i), m_colors[size_t(i)]);
}

MacaronBoxComBlocker& MacaronBoxBlocker::At(int index) const {
  return static_cast<MacaronBoxComBlocker&>(*SelfComList()[size_t(index)]);
}

void MacaronBoxBlocker::GenerateMultiTiledComBlocker(Tiled& tiled) {
  // Taken before the part is added, so it is the place the new part will have.
  const int index = int(SelfComList().size());
  int& color = m_colors[size_t(index)];
  // Only -1 asks the level. A remembered 0 stays, so a macaron already taken does not come back.
  if (color < 0) color = MacaronColor(tiled, index);
  AddCom<MacaronBoxComBlocker>(tiled).SetMacaronComColor(color);
}

void MacaronBoxBlocker::LayOver(Tiled& anchor) {
  FilledBoxBlocker::LayOver(anchor);
  // The pictures follow the parts, so they are drawn again once the parts are laid out.
  ShowAnew();
}

void MacaronBoxBlocker::OnShown() {
  FilledBoxBlocker::OnShown();
  for (int i = 0; i < kMostThings; ++i) {
    // A missing part counts as 0, just like a macaron that is out, and its place is hidden.
    const int color = i < int(SelfComList().size()) ? At(i).Color() : 0;
    ShowThing(i, color > 0);
    if (color > 0) {
      Mono()->SetPartIcon(ThingName(i), StageIcon(TableData().data.IconId, color - BlockerID::baseredid + 1));
    }
  }
  Mono()->ShowPart("Door", !m_isOpen);
}

std::vector<int> MacaronBoxBlocker::MacaronsLeft() const {
  std::vector<int> left;
  for (int i = 0; i < int(SelfComList().size()); ++i) {
    if (At(i).Color() > 0) left.push_back(i);
  }
  return left;
}

// Several planes may fly at it, one for each macaron.
bool MacaronBoxBlocker::CheckMulSelectWithSquare() const {
  return SelfTiled && IsHasAttribute(BlockerAttribute::canMulSelectWithSquare) &&
         SquareTargetStatus() < int(MacaronsLeft().size());
}

void MacaronBoxBlocker::OnMatchBeside(MacaronBoxComBlocker& part, bool isSameColor, int guid, int color) {
  const bool isNew = CheckCanAddDestroy(guid);
  if (m_isOpen) {
    // A match of another colour than this part goes on only with a guid above 0 that is new to the
    // box. It still needs a macaron of its colour somewhere inside, or it takes nothing.
    if (!isSameColor && (guid < 1 || !isNew)) return;
    const std::vector<int> left = MacaronsLeft();
    auto same = std::find_if(left.begin(), left.end(), [&](int i) { return At(i).Color() == color; });
    if (same == left.end()) return;
    m_chosen = *same;
  }
  // A shut box gets here whatever the colour, since any match beside it may open it.
  part.DecrHP();
  part.Destroy(part.SelfTiled);
}

Blocker* MacaronBoxBlocker::DestroyCom(MultiTiledComBlocker& part) {
  const std::vector<int> left = MacaronsLeft();
  if (!m_isOpen) {
    Open();
  } else if (!left.empty()) {
    const int index = m_chosen >= 0 ? m_chosen : left[size_t(Level().RandomRange(0, int(left.size())))];
    TakeMacaron(index);
  }
  // Cleared after each hit, so that a later one without a colour draws by lot again.
  m_chosen = -1;
  // Asked anew, as the list above was made before a macaron was taken.
  return EndOrTakeMore(part, MacaronsLeft().empty());
}

Blocker* MacaronBoxBlocker::RealDestroyCom(MultiTiledComBlocker& part) {
  if (!m_isOpen) Open();
  // The loop runs over its own list of indexes, so taking macarons out does not disturb it. This
  // path empties even a shut box in one go.
  for (int index : MacaronsLeft()) TakeMacaron(index);
  End();
  return &part;
}

void MacaronBoxBlocker::Open() {
  m_isOpen = true;
  ShowEffect("MacaronBoxBlockTopDestroy");
  PlayCommonAnimation("ele_anim_macaronbox_1");
  Level().Stage().PlayLimitSound(kSoundMacaronBoxOpens);
  if (Mono()) Mono()->ShowPart("Door", false);
}

void MacaronBoxBlocker::TakeMacaron(int index) {
  MacaronBoxComBlocker& macaron = At(index);
  // 0 and not -1, or a restored box would ask the level for a colour again. The part keeps its
  // colour until the effect below has been named after it.
  m_colors[size_t(index)] = 0;
  Level().Map().CheckCollect(*this, ThingPosition(index));
  TakeOut(index, "MacaronComDestroy" + ColorName(macaron.Color()));
  macaron.SetMacaronComColor(0);
  PlayCommonAnimation("ele_anim_macaronbox_comdestroy");
  Level().Stage().PlayLimitSound(kSoundMacaron);
}

void MacaronBoxComBlocker::SpecialTriggerAroundDestroy(bool isSameColor, int guid, int color) {
  if (Owner()) static_cast<MacaronBoxBlocker*>(Owner())->OnMatchBeside(*this, isSameColor, guid, color);
}

}  // namespace board
