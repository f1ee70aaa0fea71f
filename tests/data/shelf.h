// A resource root with a few items of each kind, for tests of the inventory.
#pragma once

#include "engine/testing/temp_folder.h"

// The constructor writes the item files, so a Shelf must be built before the Driver that reads its
// folder.
struct Shelf : engine::TempFolder {
  Shelf() {
    // 灵木 and 米饭 differ in resourcesItemType, which decides who gets the stack bonus; 空箱 has a
    // negative stack to provoke the error line.
    write("ScriptableObjects/生产材料.xml", R"(<folder>
      <ResourceItemSO name="灵木" Slug="wood" StackCount="100" requiresInventorySlot="true"/>
      <ResourceItemSO name="米饭" Slug="rice" StackCount="100" requiresInventorySlot="true" resourcesItemType="加工品"/>
      <ResourceItemSO name="空箱" Slug="void" StackCount="-5" requiresInventorySlot="true"/>
    </folder>)");
    write("ScriptableObjects/消耗品.xml", R"(<folder>
      <OptionalItemSO name="自选箱" Slug="choice" itemType="消耗品" StackCount="9" itemCount="2" optionalItemList="灵木"/>
      <RandomItemSO name="包裹" Slug="parcel" itemType="消耗品" StackCount="9">
        <randomItemList><r item="灵木" count="3"/><r item="米饭" count="1"/></randomItemList>
      </RandomItemSO>
    </folder>)");
    // requiresInventorySlot is true, yet 灵石 stays out of the bag because of its kind, so a test
    // can hold 5000 without using a slot.
    write("ScriptableObjects/不在背包显示的玩家资源.xml", R"(<folder>
      <PlayerResourceItemNoShowWarehouseSO name="灵石" Slug="stone" itemType="不在背包显示的玩家资源" StackCount="999"
                                           requiresInventorySlot="true"/>
    </folder>)");
    write(
        "ScriptableObjects/游戏配置.xml",
        R"(<GameConfigSO name="游戏配置"><食物增加心情配表><r key="米饭" value="30"/></食物增加心情配表></GameConfigSO>)");
  }
};
