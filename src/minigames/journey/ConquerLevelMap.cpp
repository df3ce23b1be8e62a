/*
 * Builds a board from its table, shows it when its turn comes and plays the swaps. Create must
 * come first; Conquered then opens the board to touches and waits for m_isConquered, which Switch
 * sets once a swap has cleared something. The kinds in m_tileds and the pieces in m_blockers share
 * one index, the guid, and are exchanged together, so that the rules and the picture agree.
 */
#include "minigames/journey/ConquerLevelMap.h"

#include <cmath>

#include "app/device/AudiosManager.h"
#include "assets/AssetManager.h"
#include "config/GameSettings.h"
#include "config/TableFormat.h"
#include "engine/content/Template.h"
#include "engine/draw/Sheets.h"
#include "engine/motion/Tween.h"
#include "minigames/journey/ConquerLevelDataTable.h"

namespace minigames {

using engine::Vec3;

namespace {

constexpr int kSwapAudio = 488, kMatchAudio = 28;
constexpr float kBurst = 0.3f;  // seconds in which the pieces go

}  // namespace

void ConquerLevelMap::Create(const std::string& table) {
  const auto bytes = assets::AssetManager::LoadTable(table);
  if (!bytes) return;
  ConquerLevelDataTable data;
  config::LoadTable(data, *bytes);
  m_tileds = ConquerLevelTileds(data.Pieces());
  // One place for each cell; those without a piece stay empty.
  m_blockers.resize(size_t(m_tileds.Count()));
  // Puts the middle of the board at its node. Nine columns have eight steps between them, so the
  // first cell lies at -1.16 * 8 / 2 = -4.64.
  const Vec3 corner{-TiledSize * (m_tileds.COLS - 1) / 2, TiledSize * float(m_tileds.Rows() - 1) / 2};
  tiledsRoot->SetLocalPosition(corner);
  blockersRoot->SetLocalPosition(corner);
  constexpr float kSides = 0.54f, kTopAndLip = 0.66f;
  ground->size = {m_tileds.COLS * TiledSize + kSides, float(m_tileds.Rows()) * TiledSize + kTopAndLip};
  for (int guid = 0; guid < m_tileds.Count(); ++guid) {
    engine::Node* cell = engine::Instantiate(
        (guid + guid / m_tileds.COLS) % 2 ? "ConquerTiledDark" : "ConquerTiled", tiledsRoot.Get());
    cell->SetLocalPosition(LocalPositionOf(guid));
    if (!m_tileds[guid].CanMove()) continue;
    engine::Node* piece = engine::Instantiate(ConquerBaseBlocker::PrefabName, blockersRoot.Get());
    piece->SetLocalPosition(LocalPositionOf(guid));
    m_blockers[size_t(guid)] = piece->Get<ConquerBaseBlocker>();
    m_blockers[size_t(guid)]->Init(m_tileds[guid].Id);
  }
  GetNode().SetActive(false);
}

engine::Task<> ConquerLevelMap::Conquered(engine::CancelToken) {
  constexpr float kPatience = 1;
  co_await engine::Until([this] { return engine::AreSheetsHere(GetNode()); }, kPatience);
  GetNode().SetActive(true);
  Anim->Play("journey_board_come");
  m_isOpen = true;
  co_await engine::Until([this] { return m_isConquered; });
  m_isOpen = false;
  // FixedUpdate passes on no more touches from here, so the mark of a chosen piece has to go now.
  m_touch.OnQuit();
  const float length = Anim->Play("journey_board_go");
  engine::Ref<engine::Node> node = &GetNode();
  // Nobody waits for this, so the journey goes on while the board leaves. The node may be
  // destroyed before the time is up, hence the Ref and the test.
  engine::TweenDelay(length, [node] {
    if (node) node->SetActive(false);
  });
}

void ConquerLevelMap::FixedUpdate() {
  if (m_isOpen) m_touch.ProcessPointerInput();
}

Vec3 ConquerLevelMap::LocalPositionOf(int guid) const {
  return {float(guid % m_tileds.COLS) * TiledSize, float(-(guid / m_tileds.COLS)) * TiledSize};
}
Vec3 ConquerLevelMap::PositionOf(int guid) const { return tiledsRoot->ToWorld(LocalPositionOf(guid)); }

int ConquerLevelMap::GuidAt(Vec3 world) const {
  const Vec3 at = tiledsRoot->ToLocal(world) * (1 / TiledSize);
  // Cells lie at whole numbers once divided by their size, so rounding finds the nearest middle.
  // Rows count downwards while y grows upwards: a point at x 2.3, y -1.6 is in row 2, column 2.
  return m_tileds.GuidAt(int(std::nearbyint(-at.y)), int(std::nearbyint(at.x)));
}

void ConquerLevelMap::SwitchBlocker(int src, int dest) {
  // One swap at a time, and both cells need a piece that can move. Whether they are neighbours is
  // not asked here; the caller sees to that.
  if (!m_isOpen || m_IsSwitchState || !m_tileds[src].CanMove() || !m_tileds[dest].CanMove()) return;
  Switch(src, dest, Alive()).Start();
}

engine::Task<> ConquerLevelMap::Switch(int src, int dest, engine::CancelToken alive) {
  m_IsSwitchState = true;
  co_await Exchange(src, dest, alive);
  // Both pieces have moved, so either may complete a group, and both ends are looked at.
  std::vector<int> matched = m_tileds.CheckMatch(src);
  for (int guid : m_tileds.CheckMatch(dest)) matched.push_back(guid);
  for (int guid : matched) m_blockers[size_t(guid)]->Destroy();
  if (matched.empty()) {
    // The same exchange once more puts the kinds and the pieces back where they were.
    co_await Exchange(src, dest, alive);
  } else {
    app::AudiosManager::Instance().PlayLimitSound(kMatchAudio);
    co_await engine::Seconds(kBurst);
    // Set only after the burst, as Conquered sends the board away when it sees this.
    m_isConquered = true;
  }
  m_IsSwitchState = false;
}

engine::Task<> ConquerLevelMap::Exchange(int src, int dest, engine::CancelToken) {
  // The speed is in exchanges per second: 4 would give a quarter of a second.
  const float seconds = 1 / config::GameSettings::Get().switchAnimSpeed;
  m_tileds.Switch(src, dest);
  std::swap(m_blockers[size_t(src)], m_blockers[size_t(dest)]);
  // The pieces have changed places in the list already, so this is the one that came from dest,
  // and it glides to src.
  m_blockers[size_t(src)]->MoveTo(LocalPositionOf(src), seconds, false);
  m_blockers[size_t(dest)]->MoveTo(LocalPositionOf(dest), seconds, true);
  app::AudiosManager::Instance().PlayLimitSound(kSwapAudio);
  co_await engine::Seconds(seconds);
}

}  // namespace minigames
