/*
 * Draws the ground of a chamber from the kept board data and plays what happens to it. Build makes
 * a view for each cell and for each treasure not yet collected; a tap only goes out through OnTap,
 * and its result comes back through PlayDig. The cells keep their own count of digs left, so a
 * hole here means one that has been shown, which may lag behind the data. Whenever a cell becomes
 * a hole, the edges around it have to be worked out again.
 */
#include "events/digging/UIItemTempleDiggingChessBoard.h"

#include <algorithm>
#include <array>

#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "assets/AssetManager.h"
#include "engine/base/Format.h"
#include "ui/core/GUIManager.h"

namespace events {

using engine::Node;
using engine::Vec3;

namespace {

constexpr float kHitTime = 0.3f;       // until the cover breaks
constexpr float kDrawnCell = 200;      // of the drawings
constexpr float kTreasureFrame = 600;  // and what they leave around a treasure
constexpr int kHitAudio = 506, kBreakAudio = 504;
constexpr const char *kHitEffect = "TempleDiggingHammer", *kBreakEffect = "TempleDiggingBaseOneDestroy";

struct Side {
  int x, y;
};
struct Edge {
  const char* part;
  std::vector<Side> holes;  // all of these have to be there
};
// Offsets from the cell itself, with y growing downwards. The order is that of the Edges images,
// which are reached by the same index. A corner asks for both straight neighbours and the diagonal
// one, so a lone diagonal hole draws nothing.
const std::array<Edge, 8> kEdges{{{"down", {{0, 1}}},
                                  {"up", {{0, -1}}},
                                  {"left", {{-1, 0}}},
                                  {"right", {{1, 0}}},
                                  {"left_up", {{-1, 0}, {0, -1}, {-1, -1}}},
                                  {"right_up", {{1, 0}, {0, -1}, {1, -1}}},
                                  {"left_down", {{-1, 0}, {0, 1}, {-1, 1}}},
                                  {"right_down", {{1, 0}, {0, 1}, {1, 1}}}}};

}  // namespace

std::shared_ptr<const engine::Sprite> DiggingSprite(int look, std::string_view part) {
  return assets::AssetManager::LoadSprite(engine::Format("digging_{}_{}", look, part));
}

void TurnTreasure(Node& picture, TempleDiggingTreasureDir direction) {
  using enum TempleDiggingTreasureDir;
  picture.SetLocalAngle(direction == Up ? 90 : direction == Down ? -90 : 0);
  // Right is the drawing mirrored, not turned by 180 degrees, which would put the animal on its
  // back. Angle and scale are both set for every direction, so nothing is left of an earlier one.
  picture.SetLocalScale(direction == Right ? Vec3{-1, 1, 1} : Vec3{1, 1, 1});
}

// ---------------------------------------------------------------- a cell

void UIItemTempleDiggingTopLayer::Setup(int look, const TempleDiggingBoardBlockData& block) {
  m_x = block.x, m_y = block.y;
  // The two faces alternate like a chess board: (0,0) and (1,1) get face_b, (1,0) and (0,1) get
  // face_a.
  Face->sprite = DiggingSprite(look, (m_x + m_y) % 2 ? "face_a" : "face_b");
  for (size_t i = 0; i < Edges.size(); ++i) Edges[i]->sprite = DiggingSprite(look, kEdges[i].part);
  SetHp(block.hp);
}

// With 2 or more the rock lies on the face, with 1 the face is bare, with 0 the cell is a hole and
// takes no more taps. The edges are left to the caller, since those of the neighbours change too.
void UIItemTempleDiggingTopLayer::SetHp(int hp) {
  m_hp = hp;
  Face.SetActive(hp > 0);
  Rock.SetActive(hp > 1);
  DigBtn.SetActive(hp > 0);
}

void UIItemTempleDiggingTopLayer::ShowEdges(const UIItemTempleDiggingChessBoard& board) {
  // Places outside the board are no holes, so a cell at the border shows no edge towards the
  // outside.
  const auto isHole = [&](const Side& side) { return board.IsHole(m_x + side.x, m_y + side.y); };
  for (size_t i = 0; i < Edges.size(); ++i)
    Edges[i]->GetNode().SetActive(!IsHole() && std::ranges::all_of(kEdges[i].holes, isHole));
}

// It stays where it was thrown up, whatever becomes of the cell.
void UIItemTempleDiggingTopLayer::PlayEffect(const char* name) {
  auto& pool = assets::ResourceUIPool::Instance();
  // Hung beside the layer of the cells, not under the cell, so that it doesn't go when the cell is
  // recycled.
  Node* effect = pool.Pop(name, GetNode().Parent()->Parent());
  if (!effect) return;
  effect->SetPosition(GetNode().Position());
  effect->SetActive(true);
  pool.Push(name, effect, 3);
}

// ---------------------------------------------------------------- a stone animal

void UIItemTempleDiggingTreasure::Setup(const TempleDiggingTreasureData& treasure, float cellSize) {
  // Type and place together tell treasures apart, as two of one type may lie in the same chamber.
  m_found = {treasure.treasureType, treasure.x, treasure.y};
  const auto* row = config::GameTable::TempleDiggingTreasureTableAsset.Lookup(treasure.treasureType.Get());
  TreasureImg->sprite = row ? assets::AssetManager::LoadSprite(row->SpriteName) : nullptr;
  // The frame is three cells wide whatever the size of the animal: with cells of 100 it is 600 /
  // 200 * 100 = 300.
  const float frame = kTreasureFrame / kDrawnCell * cellSize;
  engine::RectTransform::Ensure(TreasureImg->GetNode()).SetSize({frame, frame});
  TurnTreasure(TreasureImg->GetNode(), TempleDiggingTreasureDir(treasure.treasureDirection.Get()));
  GetNode().SetLocalAngle(0);
  GetNode().SetLocalScale(1);
}

// ---------------------------------------------------------------- the board

// Those further up lie over those below them, so that the earth of a hole's upper side is seen.
void UIItemTempleDiggingChessBoard::Build(int look) {
  // Comes before the size is checked, so that an empty board also takes the old views away.
  Clear();
  const TempleDiggingBoardData& board = *TempleDiggingActivityData::Instance().boardData;
  // The board is taken as square: the width serves for rows and columns, and the blocks must hold
  // width * width entries, row by row.
  m_size = board.width;
  if (m_size < 1) return;
  // Cells are placed by their centres around the middle of the root. With a root 600 wide and 6
  // cells, a cell is 100 and the first centre -250, so (0,0) lies at (-250, 250) and (5,5) at
  // (250, -250).
  const float cell = TopLayerRoot_rect->Size().x / float(m_size), first = -cell * float(m_size - 1) / 2;
  const auto place = [=](float x, float y) { return Vec3{first + x * cell, -first - y * cell, 0}; };
  m_blocks.resize(size_t(m_size) * size_t(m_size));
  // Counting down while each new cell becomes the last sibling leaves cell 0 drawn on top. The
  // index stays x + y * size: on a board of 6, cell 8 is x 2, y 1.
  for (int i = m_size * m_size - 1; i >= 0; --i) {
    auto* block =
        ui::GUIManager::Instance().AddUIItem<UIItemTempleDiggingTopLayer>(&TopLayerRoot_rect->GetNode());
    if (!block) continue;
    m_blocks[size_t(i)] = block;
    block->GetNode().SetAsLastSibling();
    block->GetNode().SetLocalPosition(place(float(i % m_size), float(i / m_size)));
    block->GetNode().SetLocalScale(cell / kDrawnCell);
    block->Setup(look, board.blocks[i]);
    block->DigBtn->GetNode().SetName(engine::Format("Dig{}{}", i % m_size, i / m_size));
    // OnTap is looked up at the tap, so it may be set after the board is built.
    block->DigBtn->Add([this, i](Node*) {
      if (OnTap) OnTap(i % m_size, i / m_size);
    });
  }
  // Needs a pass of its own: a neighbour that has no view yet would not count as a hole.
  for (const auto& block : m_blocks) {
    if (block) block->ShowEdges(*this);
  }
  for (const auto& treasure : board.treasures.List()) {
    if (treasure->isCollected) continue;
    auto* view =
        ui::GUIManager::Instance().AddUIItem<UIItemTempleDiggingTreasure>(&TreasureLayerRoot_rect->GetNode());
    if (!view) continue;
    m_treasures.push_back(view);
    view->Setup(*treasure, cell);
    // The middle of the cells it covers: from x 2 with a width of 3 this is 3, with a width of 2
    // it is 2.5, between two cells.
    view->GetNode().SetLocalPosition(place(float(treasure->x) + float(treasure->width - 1) / 2,
                                           float(treasure->y) + float(treasure->height - 1) / 2));
  }
}

void UIItemTempleDiggingChessBoard::Clear() {
  for (const auto& block : m_blocks) {
    if (block) block->Recycle();
  }
  for (const auto& treasure : m_treasures) {
    if (treasure) treasure->Recycle();
  }
  m_blocks.clear();
  m_treasures.clear();
}

void UIItemTempleDiggingChessBoard::Recycle(float delay) {
  Clear();
  UIItemBase::Recycle(delay);
}

UIItemTempleDiggingTopLayer* UIItemTempleDiggingChessBoard::GetBlockViewByPos(int x, int y) const {
  const bool isInside = x >= 0 && y >= 0 && x < m_size && y < m_size;
  return isInside ? m_blocks[size_t(x + y * m_size)].Get() : nullptr;
}

UIItemTempleDiggingTreasure* UIItemTempleDiggingChessBoard::GetTreasure(const TreasureFlyData& found) const {
  const auto at =
      std::ranges::find_if(m_treasures, [&](const auto& view) { return view && view->Is(found); });
  return at == m_treasures.end() ? nullptr : at->Get();
}

bool UIItemTempleDiggingChessBoard::IsHole(int x, int y) const {
  const auto* block = GetBlockViewByPos(x, y);
  return block && block->IsHole();
}

engine::Task<> UIItemTempleDiggingChessBoard::PlayDig(int x, int y, int hp, engine::CancelToken) {
  // Kept as a Ref because the cell may be recycled during the wait below; that is why it is
  // checked again afterwards.
  engine::Ref block = GetBlockViewByPos(x, y);
  if (!block) co_return;
  block->PlayEffect(kHitEffect);
  app::AudiosManager::Instance().PlayOneShot(kHitAudio);
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::TempleDiggingHit);
  co_await engine::Seconds(kHitTime);
  if (!block) co_return;
  if (hp < 1) {
    block->PlayEffect(kBreakEffect);
    app::AudiosManager::Instance().PlayOneShot(kBreakAudio);
  }
  // The cell has to change before the edges are refreshed, as these ask it whether it is a hole.
  block->SetHp(hp);
  RefreshNeighbourBlocks(x, y);
}

void UIItemTempleDiggingChessBoard::RefreshNeighbourBlocks(int x, int y) const {
  // Goes through the 3 by 3 cells around: i = 5 is the right neighbour, i = 4 the cell itself,
  // which has to lose its own edges once it is a hole.
  for (int i = 0; i < 9; ++i) {
    if (auto* block = GetBlockViewByPos(x + i % 3 - 1, y + i / 3 - 1)) block->ShowEdges(*this);
  }
}

void UIItemTempleDiggingChessBoard::BreakAll() const {
  app::AudiosManager::Instance().PlayOneShot(kBreakAudio);
  for (const auto& block : m_blocks) {
    if (!block || block->IsHole()) continue;
    block->PlayEffect(kBreakEffect);
    block->SetHp(0);
  }
  // Only after all cells are holes; done in the loop above, cells still standing would light up
  // edges that the next step makes wrong.
  for (const auto& block : m_blocks) {
    if (block) block->ShowEdges(*this);
  }
}

}  // namespace events
