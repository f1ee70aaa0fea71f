/*
 * Lists the reflected fields of the layout parts; Row and Column add none of their own.
 */
#include "engine/ui/groups.h"

namespace engine {

REFLECT(LayoutGroup) { AUTHORED(spacing, margins, align, valign); }
REFLECT(Row) {}
REFLECT(Column) {}
REFLECT(Grid) { AUTHORED(cell, columns); }
REFLECT(SizeFitter) { AUTHORED(fit); }
REFLECT(LayoutElement) { AUTHORED(grow, minWidth, minHeight, ignore); }

}  // namespace engine
