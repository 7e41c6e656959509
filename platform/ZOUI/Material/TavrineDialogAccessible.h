// A window of the material and appearance commands as assistive programs see it. While the user's actions are recorded,
// its value tells what he has done there, and setting such a text does the same again.
#pragma once

#include "QojUia/ControlAccessible.h"
#include "ZOUI/Material/TavrineDialogBase.h"

class ZOxTavrineDialogAccessible : public UiaControlAccessible<ZOxTavrineDialogBase>, public UiaAccessibleValueInterface
{
public:
    explicit ZOxTavrineDialogAccessible(const ZOxTavrineDialogBase& dialog);

    bool IsValid() const override; // another document has such a window too, which is hidden

    enum class Kind
    {
        Material,
        Library,
    };
    void Post(Kind kind, const std::vector<std::wstring>& arguments);
    void SetValue(const std::wstring& action) override;
};
