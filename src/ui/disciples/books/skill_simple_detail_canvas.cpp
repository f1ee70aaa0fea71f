/*
 * Shows a book's head for viewing alone, and leaves the page untouched when its name is empty.
 */
#include "ui/disciples/books/skill_simple_detail_canvas.h"

#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"

REFLECT(SkillSimpleDetailCanvas) { BOOK_HEAD_FIELDS; }

void SkillSimpleDetailCanvas::Show(const SkillData& skillData) {
  if (!skillData.skillName.empty()) ShowHead(skillData);
}
