#include "engine/files/Files.h"
#include "pack/Roads.h"

namespace pack {

// The list that this machine gets with its updates.
void PackCertificates(Packing& packing) {
  const std::string list = "/etc/ssl/certs/ca-certificates.crt";
  const auto pem = engine::Files::Read(list);
  if (!pem) return packing.mistakes.Add(list, 0, "it is missing, and no server could be trusted");
  packing.Add("settings/RootCertificates", *pem, list);
}

}  // namespace pack
