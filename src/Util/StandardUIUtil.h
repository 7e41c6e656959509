// What dialogs of drawings share: the lists of styles and symbols that they offer.
#pragma once

#include "JAx/Message.h"
#include "KU/StylesCollection.h"
#include "Windows/SmartPtr.h"
#include "Ze/CharDesc.h"

class CComboBox;
class CWnd;
class QVxCharInfo;
class ZExTextStyleWrapper;
class ZOxSceneDoc;

using WIxCDescVector = std::vector<WIxCharDesc>;

class QVxStandardUIUtil
{
public:
    // --- Styles of a collection. A window inside the styles editor offers what the editor lists, any other one what
    // the active document has. False: there is no such collection.
    static bool GetStyleList(const CWnd* window, const TQuRef<ZOxStylesCollection>& collection,
                             std::vector<TQuRef<ZOxStyle>>& styles); // by name, upper case first
    static bool GetStyleList(const CWnd* window, std::string_view collection, std::vector<TQuRef<ZOxStyle>>& styles);
    static bool GetStyleNameList(const CWnd* window, std::string_view collection, std::vector<std::wstring>& names);

    static void FillStyleCombo(CComboBox& combo, std::string_view collection, bool reset); // otherwise adds to it
    // Adds a style that the box lacks. When the document lacks it too, the first one can stand in: the user is told,
    // and the answer is false.
    static bool SelectStyleInCombo(CComboBox& combo, std::string_view collection, const std::wstring& name,
                                   bool fallBack);
    // Adds the appearances that the document is offered: its own, then those of the selected library.
    static void InitAppearancesCombo(CComboBox* combo, ZOxSceneDoc* document);

    // --- Symbols
    // Without a group the symbol's own.
    static void CreateCharDesc(WIxCDescVector& symbols, const JAxResTypeBase& description, UINT bitmapId,
                               WIxCharDesc::ECharType type, const WIxCharDesc::EGroupType* group = nullptr);

    // The symbols that the style's document offers, or the usual ones. The degree sign becomes the current one.
    static void GetAllZygdtCharacters(const SmartPtr<ZExTextStyleWrapper>& style, QVxCharInfo& characters,
                                      bool fromDocument);
};
