// A book to look at, and no more: for the cards of a draw.
//
//   SkillSimpleDetailCanvas::Present(CanvasType::PopUpPanel, SkillData{"毒击"});
#pragma once

#include "ui/disciples/books/book_head.h"
#include "ui/framework/base_canvas.h"

class SkillSimpleDetailCanvas : public SingleCanvas<SkillSimpleDetailCanvas>, public BookHead {
  CLASS(SkillSimpleDetailCanvas, BaseCanvas)
 public:
  void Show(const SkillData& skillData);
};
