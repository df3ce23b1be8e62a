#pragma once
// The game doesn't use this yet: assets/ResourcePool.h keeps its copies.
// Copies of one component, each on a node of its own, made from a hidden template and used again.
//
//   BehaviourPool<CoinView> coins;
//   coins.templete()->sprite = Load<Sprite>("Coin");    // what every copy begins with
//   CoinView* coin = coins.GetInstance();               // inactive: place it, then activate its node
//   coins.AddToCache(coin);                             // free again after the next Update
#include <algorithm>
#include <string>
#include <vector>

#include "core/TypeName.h"
#include "engine/content/Template.h"
#include "engine/scene/Node.h"

namespace core {

template <class T>
class BehaviourPool {
 public:
  // The name of the copies' nodes; the class's own unless another is given.
  explicit BehaviourPool(std::string templeteName = ShortTypeName(typeid(T)))
      : m_templeteName(std::move(templeteName)) {}
  ~BehaviourPool() { Clear(); }
  BehaviourPool(const BehaviourPool&) = delete;
  BehaviourPool& operator=(const BehaviourPool&) = delete;

  const std::string& templeteName() const { return m_templeteName; }

  // Under which free copies lie. Made when first needed; stays when the scene changes.
  engine::Node& rootTran() {
    if (!m_root) {
      m_root = engine::Node::Create(m_templeteName + "_Pool");
      m_root->KeepOnSceneChange();
    }
    return *m_root;
  }

  T* templete() {
    if (!m_templete) {
      engine::Node* node = engine::Node::Create(m_templeteName + "_t", &rootTran(), false);
      m_templete = node->Add<T>();
    }
    return m_templete.Get();
  }

  T* GetInstance() {
    while (!m_free.empty()) {
      engine::Ref<T> last = m_free.back();
      m_free.pop_back();
      if (last) return last.Get();
    }
    engine::Node* copy = engine::CopyNode(templete()->GetNode(), &rootTran());
    copy->SetName(m_templeteName);
    return copy->Get<T>();
  }

  // Components that it was given while in use don't come back with it.
  void AddToCache(T* instance) {
    if (!instance || !instance->IsAlive() || !m_root) return;
    engine::Node& node = instance->GetNode();
    std::vector<engine::Component*> components = node.AllComponents();
    for (size_t i = components.size(); i-- > 0;) {
      if (!IsOfTemplete(*components[i])) components[i]->Destroy();
    }
    node.SetActive(false);
    node.SetName(m_templeteName);
    node.SetParent(m_root.Get(), false);
    node.SetLocalPosition({});
    node.SetLocalRotation({});
    node.SetLocalScale(1);
    if (!IsIn(m_free, instance) && !IsIn(m_givenBack, instance)) m_givenBack.push_back(instance);
  }

  // Makes free what was given back since the last time. Its owner calls it, for example in every frame.
  void Update() {
    m_free.insert(m_free.end(), m_givenBack.begin(), m_givenBack.end());
    m_givenBack.clear();
  }

  void Clear() {  // destroys the template and all copies that are not in use
    if (m_root) m_root->Destroy();
    m_root = {};
    m_templete = {};
    m_free.clear();
    m_givenBack.clear();
  }

 private:
  using List = std::vector<engine::Ref<T>>;
  static bool IsIn(const List& list, T* instance) {
    return std::find(list.begin(), list.end(), engine::Ref<T>(instance)) != list.end();
  }

  bool IsOfTemplete(const engine::Component& component) {
    const auto& own = templete()->GetNode().AllComponents();
    return std::any_of(own.begin(), own.end(), [&](auto* c) { return c->Type() == component.Type(); });
  }

  std::string m_templeteName;
  engine::Ref<engine::Node> m_root;
  engine::Ref<T> m_templete;
  List m_free, m_givenBack;
};

}  // namespace core
