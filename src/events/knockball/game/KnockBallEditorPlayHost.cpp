#include "events/knockball/game/KnockBallEditorPlayHost.h"

#include <algorithm>

#include "assets/AssetManager.h"
#include "engine/content/Template.h"
#include "engine/loop/Time.h"
#include "events/knockball/game/KnockBallItem.h"
#include "events/knockball/game/KnockBallItemConfig.h"
#include "ui/core/GUIManager.h"

namespace events {

bool KnockBallEditorPlayHost::Open(int levelId, int shots) {
  const auto file = assets::AssetManager::LoadTable(KnockBallLevelCode::GetLevelName(levelId));
  engine::Node* page = ui::GUIManager::Instance().CanvasOf(ui::ENGUILayer::Max);
  engine::Node* node = file ? engine::Instantiate("KnockBallEditorPlay", page) : nullptr;
  if (!node) return false;
  auto* host = node->Get<KnockBallEditorPlayHost>();
  host->m_shots = shots;
  host->Start(std::string(*file));
  return true;
}

void KnockBallEditorPlayHost::Start(std::string level) {
  m_level = std::move(level);
  engine::Node* field = KnockBallItemConfig::Spawn("KnockBallMapRoot", nullptr);
  m_mapRoot = field ? field->Get<KnockBallMapRoot>() : nullptr;
  if (!m_mapRoot || !View) return;
  m_mapRoot->onWin.Add(engine::On<&KnockBallEditorPlayHost::Restart>(this));
  m_mapRoot->onLose.Add(engine::On<&KnockBallEditorPlayHost::Restart>(this));
  m_mapRoot->EnsureCannon();
  View->Attach(*m_mapRoot);
  Restart();
}

void KnockBallEditorPlayHost::Restart() {
  m_mapRoot->StartLevel(KnockBallLevelData::FromBytes(m_level));
  m_mapRoot->PlayPanelsEnterAnim();
}

// At the lowest thing, so that what stands on it comes down.
void KnockBallEditorPlayHost::OnFixed() {
  constexpr float kBetween = 1.2f;  // seconds
  if (m_shots < 1 || !m_mapRoot || (m_toShot -= engine::Time::StepLength()) > 0) return;
  m_toShot = kBetween;
  --m_shots;
  const auto things = m_mapRoot->GetNode().AllInChildren<KnockBallItem>();
  const auto height = [](const KnockBallItem* thing) { return thing->GetNode().Position().y; };
  if (things.empty()) return;
  const engine::Vec3 target = (*std::ranges::min_element(things, {}, height))->GetNode().Position();
  m_mapRoot->Cannon()->FireViewport(m_mapRoot->viewCamera->ToViewport(target).XY());
}

}  // namespace events
