#pragma once
// The game doesn't use this yet.
// A scene too large to be there as a whole: its objects are described, lie in boxes that quarter it, and exist while a
// camera sees their box.
//
//   Tree tree({-100, -100, 200, 200}, objects);
//   tree.InsertObjData({.uid = 1, .resPath = "Oak", .pos = {3, 5}, .size = {2, 4}});
//   tree.Inside(camera);      // each frame
#include <map>
#include <string>
#include <vector>

#include "engine/draw/Camera.h"
#include "engine/scene/Node.h"

namespace app {

struct ObjData {
  int uid = 0;
  std::string resPath;  // its template
  engine::Vec3 pos;
  engine::Vec2 scale{1, 1}, size;  // of the model, before it is scaled
  engine::Rect GetObjBounds() const;
};

// Makes and removes the objects.
class ObjManager {
 public:
  explicit ObjManager(engine::Node& parent) : m_parent(&parent) {}
  void LoadAsync(const ObjData& data);  // one that comes back in time is never gone
  void Unload(int uid);
  void Update();  // each frame, after the tree
  bool IsThere(int uid) const { return m_objects.contains(uid); }

 private:
  struct SceneObjData {
    ObjData data;
    engine::Ref<engine::Node> obj;
    bool isWanted = true, isMade = false;
  };
  engine::Ref<engine::Node> m_parent;
  std::map<int, SceneObjData> m_objects;
};

class Tree {
 public:
  static constexpr int maxDepth = 5;
  Tree(const engine::Rect& bound, ObjManager& objects) : m_root{bound}, m_objects(objects) {}
  void InsertObjData(const ObjData& data) { m_root.Insert(data); }
  void Inside(const engine::Camera& camera) { m_root.Inside(camera.View(), m_objects); }
  void Outside() { m_root.Outside(m_objects); }

 private:
  struct Quarter {
    engine::Rect bound;
    int depth = 0;
    std::vector<Quarter> children;  // four, or none
    std::vector<ObjData> objects;   // what lies in more than one of them
    bool isInside = false;
    void Insert(const ObjData& data);
    void Inside(const engine::Rect& view, ObjManager& manager);
    void Outside(ObjManager& manager);
  };
  Quarter m_root;
  ObjManager& m_objects;
};

}  // namespace app
