/*
 * Hands out the authored local data, or one lasting empty object when the asset cannot be loaded.
 */
#include "services/local_services_so.h"

#include "engine/assets/resources.h"

REFLECT(LocalServicesSO) { AUTHORED(boards, rivals, letters, giftCodes); }

const LocalServicesSO& LocalServicesSO::Get() {
  static const LocalServicesSO none;
  const auto* found = Resources::load<LocalServicesSO>("Services/本地服务");
  return found ? *found : none;
}
