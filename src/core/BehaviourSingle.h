#pragma once
// The game doesn't use this yet.
// A component of which there is one: found in the scene, or made when first asked for. Stays when the scene
// changes.
//
//   class Weather : public core::BehaviourSingle<Weather> { void OnInit() override; ... };
//   Weather::instance().SetRain(true);
#include "core/TypeName.h"
#include "engine/loop/Time.h"
#include "engine/scene/Node.h"

namespace core {

template <class T>
class BehaviourSingle : public engine::Component {
 public:
  static T& instance() {
    if (!s_instance) {
      std::vector<T*> found = engine::Scene::All<T>();
      s_instance = found.empty() ? Make() : found.front();
    }
    return *s_instance;
  }
  static T& GetInstance() { return instance(); }

  virtual void OnInit() {}  // once, when it is created
  virtual void OnUpdate(float /*deltaTime*/) {}
  virtual void OnReConnect() {}
  virtual void Clear() {}

  void OnCreated() override { OnInit(); }
  void OnFrame() override { OnUpdate(engine::Time::Delta()); }

 private:
  static T* Make() {
    engine::Node* node = engine::Node::Create(ShortTypeName(typeid(T)));
    node->KeepOnSceneChange();
    return node->Add<T>();
  }
  static inline engine::Ref<T> s_instance;
};

// Keeps its node when the scene changes.
class DontDestroy : public engine::Component {
 public:
  void OnCreated() override { GetNode().KeepOnSceneChange(); }
};

}  // namespace core
