#include "ui/core/UIServices.h"

#include "assets/AssetManager.h"
#include "config/tables/AudiosTable.h"
#include "core/DebugView.h"
#include "engine/sound/AudioSource.h"

namespace ui {
namespace {

engine::AudioSource& Speaker() {
  static engine::Ref<engine::AudioSource> speaker;
  if (!speaker) {
    engine::Node* node = engine::Node::Create("InterfaceSounds");
    node->KeepOnSceneChange();
    speaker = node->Add<engine::AudioSource>();
  }
  return *speaker;
}

}  // namespace

void UIServices::OnlineLog(std::string_view content) {
  if (IsOnlineLogOn()) core::DebugView::online(content);
}

void UIServices::PlaySound(int audioId) {
  const config::AudiosTableData* row = config::GameTable::AudiosTableAsset.Lookup(audioId);
  if (!row) return;
  if (auto sound = assets::AssetManager::LoadAssetSync<engine::Sound>(row->Name)) {
    Speaker().PlayOneShot(sound, row->Volume);
  }
}

}  // namespace ui
