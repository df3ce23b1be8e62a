#include "ui/core/UIServices.h"

#include "assets/AssetManager.h"
#include "config/tables/AudiosTable.h"
#include "engine/sound/AudioSource.h"

namespace ui {
namespace {

UIServices s_plain;
UIServices* s_current = &s_plain;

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

UIServices& UIServices::Current() { return *s_current; }
void UIServices::SetCurrent(UIServices* services) { s_current = services ? services : &s_plain; }

void UIServices::PlaySound(int audioId) {
  const config::AudiosTableData* row = config::GameTable::AudiosTableAsset.Lookup(audioId);
  if (!row) return;
  if (auto sound = assets::AssetManager::LoadAssetSync<engine::Sound>(row->Name)) {
    Speaker().PlayOneShot(sound, row->Volume);
  }
}

}  // namespace ui
