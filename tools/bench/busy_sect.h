// A busy sect in the real "Main": 60 disciples, 100 buildings and the HUD, on a phone's screen at half its size.
#pragma once

#include "buildings/build_manager.h"
#include "buildings/factory.h"
#include "devtools/testing/grown_sect.h"

struct BusySect : GrownSect {
  BusySect() : GrownSect(Plan()) {
    KeepBusy();
    run(30);
  }

  static void KeepBusy() {
    for (Building* building : BuildManager::singleton()->All()) {
      auto* factory = dynamic_cast<Factory*>(building);
      if (!factory || factory->buildName() == "伙房" || factory->HasJob()) continue;
      factory->esdata->jobs.clear();
      for (int i = 0; i < 4; ++i) factory->AddJob(*factory->levelConfig[0].factoryOutputList.outputSos[0]);
    }
  }

 private:
  static SectPlan Plan() {
    SectPlan plan{.level = 12, .disciples = 60, .items = {{"米饭", 2000}}, .screen = {540, 1170}};
    for (int i = 0; i < 40; ++i) plan.buildings.push_back(i % 2 ? "灵树" : "锻石场");
    for (int i = 0; i < 60; ++i) plan.buildings.push_back(i < 2 ? "伙房" : "石灯笼");
    return plan;
  }
};
