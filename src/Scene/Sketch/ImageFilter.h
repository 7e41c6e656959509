// The filter item that admits the pictures in plane sketches.
#pragma once

#include "Scene/Selector/FilterItem.h"
#include "Scene/Sketch/ImageSelection.h"

class WUxImageFilter : public QVxFilterItemFor<WUxImageSelection>
{
public:
    enum ESubType : uint32_t
    {
        OnActiveSketch = 0x1,
        Any = 0x2,
    };

    explicit WUxImageFilter(uint32_t subtypes = Any);

    size_t GetCount() override { return 3; } // only the first has a name

protected:
    bool Admits(const WUxImageSelection& image) override;
};
