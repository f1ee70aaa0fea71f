// The health bars above the heads of fighters. A Character takes its own and gives it back.
#pragma once

#include "core/self_growth_prefab.h"

class Body;
class IHealth;

class HealthUI : public Component {
  CLASS(HealthUI, Component)
 public:
  Ref<Image> white, health;  // white lies behind and shows what was just lost or gained
  Color green, yellow, red;
  Ref<Body> selfBody;

  void Init(Body* self);
  void DamageHealth(const IHealth& unit);
  void RecoverHealth(const IHealth& unit);
  void Hide();

  void onLate() override;  // the camera has taken its place by then

 private:
  float Begin(const IHealth& unit, Color behind);
};

class HealthCanvas : public Component {
  CLASS(HealthCanvas, Component)
 public:
  static Ref<HealthCanvas> singleton();  // made when it is first asked for; ends with the scene

  Ref<HealthUI> healthUIPrefab;

  HealthUI* GetHealthUI(Body* body);
  HealthUI* GetBodyHealthUI(Body* body);  // the one in use for a unit of this id; none without
  void HideHealthUI(HealthUI* bar);

  void onWake() override;

 private:
  SelfGrowthPrefab<HealthUI> healthUIs;
};
