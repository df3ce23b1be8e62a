#pragma once
// A parcel whose last hit throws a surprise onto other cells. What may be in it stands on the pages of the
// level, one for each box that is opened.
#include "board/blockers/core/SpoutBaseBlocker.h"

namespace config {
struct GiftBoxData;
}

namespace board {

class GiftBoxBlocker final : public SpoutBaseBlocker {
 public:
  explicit GiftBoxBlocker(int id) : SpoutBaseBlocker(id) {}

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override;
  const Style& GetStyle() const override;
  void OnPopSucCallBack(Tiled& tiled, int childId) override;
  void OnPopSuccessEnd() override { End(); }
  void OnPopFailEnd() override;

 private:
  void CheckPop();
  static const config::GiftBoxData* GetRandomData();
};

}  // namespace board
