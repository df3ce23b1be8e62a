/*
 * Empties a tray of cups one by one while the wanted colour moves on through the level's list.
 * DestroyCom brings the emptied cups in line with the hits lost, and Empty counts each cup and
 * advances the colour. After the last cup Finish holds the falling and ends the tray a moment
 * later.
 */
#include "board/blockers/multi/JuiceBlocker.h"

#include "board/blockers/core/BlockerMemory.h"
#include "board/blockers/core/ColorName.h"
#include "board/blockers/core/StageIcon.h"
#include "board/falling/DropColors.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

constexpr int kSoundCup = 912010, kSoundNextCup = 241, kSoundLastCup = 211;
constexpr float kSoundsHigher = 1, kJuiceLeaves = 0.25f, kLargeJuiceLeaves = 0.12f;  // seconds

}  // namespace

void JuiceBlocker::Reborn(int id, int parent) {
  FilledBoxBlocker::Reborn(id, parent);
  m_currentColorIndex = 0;
  m_isOtherClip = false;
}

void JuiceBlocker::Remember(BlockerMemory& memory) { memory("CurrentColorIndex", m_currentColorIndex); }

void JuiceBlocker::OnCreated(const config::LevelBlockData* saved) {
  FilledBoxBlocker::OnCreated(saved);
  // Only a new tray starts from the level's first colour; a restored one keeps its remembered
  // index.
  if (!saved) m_currentColorIndex = Level().Colors.JuiceFirstColorIndex();
  // Worked out from the hits, so it needs no place in the memory: 4 cups with 1 hit left means 3
  // are empty.
  m_emptied = CupCount() - CurHP;
  ShowAnew();
}

int JuiceBlocker::Color() const { return Level().Colors.JuiceColorList()[size_t(m_currentColorIndex)]; }

MultiTiledBlocker::Area JuiceBlocker::GetArea() const {
  return Id() == BlockerID::juice_big_id ? Area{3, 3} : Area{2, 2};
}

void JuiceBlocker::GenerateMultiTiledComBlocker(Tiled& tiled) {
  AddCom<CommonColorDestroyableComBlocker>(tiled);
}

// All cups, and the sign that says which pieces empty them.
void JuiceBlocker::OnShown() {
  constexpr int kIcons = 30000;  // and the id of the block
  FilledBoxBlocker::OnShown();
  ShowThings(m_emptied, CupCount() - m_emptied);
  const int color = Color() - BlockerID::baseredid;
  // Only the cups still full get a picture; stages count from 1, so the first colour is stage 1.
  for (int cup = m_emptied; cup < CupCount(); ++cup)
    Mono()->SetPartIcon(ThingName(cup), StageIcon(kIcons + BlockerID::juice_id, color + 1));
  Mono()->SetPartIcon("Wants", kIcons + Color());
}

Blocker* JuiceBlocker::DestroyCom(MultiTiledComBlocker& part) {
  // The loop after this empties as many cups as hits were lost, so a hit that took two would empty
  // two, each in its own colour.
  PlayJuiceMatchAnimation();
  while (m_emptied < CupCount() - CurHP) Empty(m_emptied++);
  SetMarkMatch(false);  // the same move may hit it again
  if (CurHP < 1) {
    Finish();
    return &part;
  }
  // The timer does nothing but run: a hit within a second of the last one finds it running and
  // sounds higher, and each hit starts it again.
  Level().Stage().PlayLimitSound(m_juiceMatch2Timer ? kSoundNextCup : kSoundCup);
  m_juiceMatch2Timer.Start(kSoundsHigher, [] {});
  ShowAnew();
  return &part;
}

void JuiceBlocker::Empty(int cup) {
  Level().Map().CheckCollect(*this, ThingPosition(cup));
  TakeOut(cup, "JuiceDestroy" + ColorName(Color()));
  // Moved on last, because the effect above still needs the old colour. With 3 colours index 2
  // goes back to 0.
  m_currentColorIndex = (m_currentColorIndex + 1) % int(Level().Colors.JuiceColorList().size());
}

void JuiceBlocker::Finish() {
  Level().Stage().PlayLimitSound(kSoundLastCup);
  IsTabDestroy = true;
  m_hold = FallingHold::Take();
  Later(Id() == BlockerID::juice_big_id ? kLargeJuiceLeaves : kJuiceLeaves, [this] { End(); });
}

void JuiceBlocker::PlayJuiceMatchAnimation() {
  if (Id() != BlockerID::juice_big_id) return PlayCommonAnimation("ele_anim_juice_match");
  // Flipped before use, so the first hit on a large tray plays juice_match2 and the next
  // juice_match.
  m_isOtherClip = !m_isOtherClip;
  PlayCommonAnimation(m_isOtherClip ? "juice_match2" : "juice_match");
}

}  // namespace board
