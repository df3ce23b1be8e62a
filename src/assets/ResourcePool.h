#pragma once
// Objects that come and go many times a second: pieces, effects, flying rewards. Pushed back they wait,
// switched off, until somebody asks for their name again.
//
//   auto* flash = ResourcePool::Instance().Pop<EffectFlash>("RocketFlash", board);
//   if (flash) flash->SetActive(true);                                 // a reused one comes switched off
//   ResourcePool::Instance().Push(flash, 0.5f);                        // back in half a second
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/loop/Task.h"
#include "engine/scene/Node.h"

namespace assets {

enum class ResourceMemoryType {
  Temporary,   // destroyed when the application changes state
  Persistent,  // kept for good
};

class ResourcePoolBase;

// Base of the components that are popped and pushed themselves.
class AssetBehaviour : public engine::Component {
 public:
  std::string AsssetName;                 // under which it is pooled
  ResourcePoolBase* PoolBase = nullptr;   // null when it came from no pool
  virtual void Recycle(float delay = 0);  // overridden to reset what is its own, then goes back
  void SetActive(bool isActive) { GetNode().SetActive(isActive); }
};

class ResourcePoolBase {
 public:
  // Null when there is no such template. Without a parent it lies under the pool's own root.
  engine::Node* Pop(std::string_view name, engine::Node* parent = nullptr,
                    ResourceMemoryType memoryType = ResourceMemoryType::Temporary);
  template <class T>
  T* Pop(std::string_view name, engine::Node* parent = nullptr,
         ResourceMemoryType memoryType = ResourceMemoryType::Temporary) {
    engine::Node* node = Pop(name, parent, memoryType);
    T* component = node ? node->Get<T>() : nullptr;
    if (component) {
      Claim(*component, name);
    } else {
      ReportMissing(name);
      if (node) Push(name, node);
    }
    return component;
  }

  // After so many seconds, of the game's time. Pushing an idle object again does nothing.
  void Push(std::string_view name, engine::Node* obj, float delay = 0);
  void Push(AssetBehaviour* obj, float delay = 0);

  // Makes idle ones until there are so many.
  void PreLoadAsset(std::string_view name, int count,
                    ResourceMemoryType memoryType = ResourceMemoryType::Temporary);
  // Destroys the temporary ones that are idle, or on their way back.
  void Release();

 protected:
  ResourcePoolBase(const char* rootName, bool takesAllBack)
      : m_rootName(rootName), m_takesAllBack(takesAllBack) {}
  ~ResourcePoolBase() = default;

 private:
  struct Item {
    engine::Ref<engine::Node> node;
    ResourceMemoryType memoryType = ResourceMemoryType::Temporary;
  };
  struct Shelf {
    std::vector<Item> idle, out;
  };
  struct PendingPush {
    int id;
    std::string name;
    engine::Ref<engine::Node> node;
  };
  Shelf& ShelfOf(std::string_view variantName);
  engine::Node& Root();
  engine::Node& IdleRoot();
  void PushNow(std::string_view variantName, engine::Node& node);
  engine::Task<> PushLater(float delay, int id);
  void Claim(AssetBehaviour& behaviour, std::string_view name);
  static void ReportMissing(std::string_view name);

  const char* m_rootName;
  bool m_takesAllBack;
  engine::Ref<engine::Node> m_root, m_idleRoot;
  std::map<std::string, Shelf, std::less<>> m_shelves;
  std::vector<PendingPush> m_pending;
  int m_lastPendingId = 0;
};

// For the board and other scenes. Its Release takes back all that is out, whoever still uses it.
class ResourcePool : public ResourcePoolBase {
 public:
  static ResourcePool& Instance();

 private:
  ResourcePool() : ResourcePoolBase("respools", true) {}
};

// For the interface.
class ResourceUIPool : public ResourcePoolBase {
 public:
  static ResourceUIPool& Instance();

 private:
  ResourceUIPool() : ResourcePoolBase("resuipools", false) {}
};

}  // namespace assets
