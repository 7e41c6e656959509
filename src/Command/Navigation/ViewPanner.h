// Moving the view with the mouse: the model stays under the cursor.
#pragma once

#include "Command/View/ViewDragger.h"

class QVxViewPanner : public QVxViewDragger
{
public:
    void Drag(CPoint point) override; // with Shift the user looks around instead
};
