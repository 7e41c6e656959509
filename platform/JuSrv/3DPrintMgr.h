// What a document keeps for 3D printing, and its entry in the model browser.
#pragma once

#include "QE/Entry.h"

class JUx3DPrintMgr : public TQuIDed
{
    TQU_META(JUx3DPrintMgr)
};

class JUx3DPrinterDocEntry : public QExEntry
{
    TQU_META(JUx3DPrinterDocEntry)

public:
    explicit JUx3DPrinterDocEntry(const std::wstring& label = {}, const TQuRef<JUx3DPrintMgr>& manager = {})
        : QExEntry(label, manager)
    {
    }

    TQuRef<JUx3DPrintMgr> Get3DPrinterMgr() const { return TQuRefCast<JUx3DPrintMgr>(GetObject()); }
};
