#pragma once
// The game doesn't use this yet: widgets take what engine::Load gives.
// Holds the one asset that a widget shows, and changes it by name. Asking for the same name again is free.
#include <string>

#include "assets/AssetManager.h"

namespace assets {

template <class T>
class AssetSlot {
 public:
  const engine::Asset<T>& Value() const { return m_asset; }
  const std::string& AssetName() const { return m_name; }  // empty while it holds nothing
  const engine::Asset<T>& Load(std::string_view assetName) {
    if (m_asset && assetName == m_name) return m_asset;
    Release();
    if (!assetName.empty()) m_asset = AssetManager::LoadAssetSync<T>(assetName);
    if (m_asset) m_name = assetName;
    return m_asset;
  }
  void Release() {
    m_asset = nullptr;
    m_name.clear();
  }

 private:
  engine::Asset<T> m_asset;
  std::string m_name;
};

}  // namespace assets
