// A part with the parameter Width, and a string that the dialogs of texts edit. Its letters are 3.5 mm high.
#pragma once

#include "LoadedLibrary.h"
#include "QvSrv/Style/FontUtil.h"
#include "Workbench.h"
#include "WyKernel/Fragment.h"
#include "ky/Part/Part.h"
#include "ky/Text/String.h"
#include "tqu/Owned.h"

#include <gtest/gtest.h>

class TextBench : public Workbench
{
protected:
    TextBench()
    {
        const KYxUnitComplex millimetre(KYxUnitSimple(KYxUnitSimple::Metre, 0.001));
        EXPECT_TRUE(KYxPart::Create(part->GetTQuDb())
                        ->GetFragment()
                        ->NewUserParameter(L"Width", L"10 mm", millimetre, width)
                        .IsOk());
        string->SetDefaultFont(font);
    }

    // With formats; "\V0;" shows the parameter.
    void SetText(const std::wstring& value)
    {
        string->ClearParaList();
        string->AddParameter({.scalar = width, .name = L"Width"});
        string->SetFormattedValue(value);
    }

    static void Push(CWnd& dialog, int button) { dialog.GetDlgItem(button)->SendMessage(BM_CLICK); }

    static constexpr double kHeight = 0.35;
    LoadedLibrary library;
    const int font = QVxFontUtil::AddStyle({.face = L"Tahoma", .height = kHeight}, *part);
    TQuOwned<KYxString> string{TQuNew<KYxString>(part->GetTQuDb().TransientSegment())};
    TQuRef<KYxReal> width;
};
