// What the application itself answers: the screen, the phone, its states, and what concerns all features at once.
#include "core/Answers.h"
#include "activities/TimeActivityControllerManager.h"
#include "app/AppFacade.h"
#include "app/device/GameViewport.h"
#include "app/device/Platform.h"
#include "app/StoredLevelRecord.h"
#include "assets/AssetManager.h"
#include "assets/ResourcePool.h"
#include "board/map/TiledMap.h"
#include "config/GameTable.h"
#include "core/GameServices.h"
#include "engine/draw/Camera.h"
#include "level/LevelManager.h"
#include "level/windows/ReportRows.h"
#include "net/GameServer.h"
#include "player/User.h"

namespace app {

using activities::TimeActivityControllerManager;
using level::LevelManager;
using player::User;

namespace {

// Answers core's questions by passing each on to the manager that holds the value. It keeps no
// copy of its own, so every answer is the value at the moment of asking and follows later changes.
struct ForCore : core::GameServices {
  std::string PseudoID() override { return User::Instance().PseudoID(); }
  int Level() override { return LevelManager::Instance().OpenLevel; }
  // The enum's number written as decimal text, so renumbering the level's states changes what
  // callers receive.
  std::string LevelState() override { return std::to_string(int(LevelManager::Instance().GameState())); }
  int MaxLevel() override { return User::Instance().MaxLevel; }
  core::DateTime AppTime() override { return User::Instance().AppTime.Get(); }
  std::string Text(int id) override { return config::GameTable::GetStr(id); }
  std::string DeviceLanguage() override { return Platform::Instance().DeviceDefaultLanguage; }
  bool IsNetworkState() override { return Platform::Instance().NetworkState(); }
  bool IsGameServerState() override { return net::GameServer::IsConnected(); }
  std::string AdID() override { return Platform::Instance().ADID(); }
  engine::Rect GameViewport() override { return app::GameViewport::PixelRect(); }
  // A fixed width and height that doesn't depend on the phone, unlike the viewport above, which is
  // asked for anew each time.
  engine::Vec2 DesignSize() override { return {1080, 1920}; }
  engine::Vec3 BoardOrigin() override { return LevelManager::Instance().Map().Position(); }
  engine::Camera* Camera2D() override { return AppFacade::Instance().Camera2D(); }
  std::shared_ptr<const engine::Sprite> LoadSprite(std::string_view name) override {
    return assets::AssetManager::LoadSprite(name, true);
  }
  engine::Node* PopObject(std::string_view name) override {
    return assets::ResourcePool::Instance().Pop(name);
  }
  void PushObject(std::string_view name, engine::Node& node) override {
    assets::ResourcePool::Instance().Push(name, &node);
  }
  // Without a manager for this number the answer is empty. With one it is its level, even if that
  // is 0, so a caller can tell "no such activity" from "open from level 0".
  std::optional<int> ActivityOpenLevel(int activity) override {
    const auto* event = TimeActivityControllerManager::Instance().GetActivityManager(activity);
    return event ? std::optional(event->OpenLevel()) : std::nullopt;
  }
};

}  // namespace

// Nothing refers to this object by name: constructing it hands over the lambda that adds both sets
// of answers, so a further set needs only its own line here.
const core::Registration<core::Answers> s_answers([](core::Answers& answers) {
  answers.Add<ForCore>();
  answers.Add<StoredLevelRecord>();
});

// The row is given as a function, not a finished text, so the count is read when the row is asked
// for and not when it is registered.
const core::Registration<level::ReportRows> s_reports([](level::ReportRows& rows) {
  rows.Add("restore_num", [] { return std::to_string(LevelRecord::RecordLevelRestoreTimes); });
});

}  // namespace app
