// The classes of styles that users of this application can edit. Each says it with a static object in a file of its
// own.
#pragma once

#include "Control/Styles/StylesPropertySheet.h"
#include "KU/Document.h"

class StyleType
{
public:
    using MakeSheet = std::unique_ptr<QVxStylesPropertySheet> (*)(ZOxSceneDoc* document);

    struct Options
    {
        int documents = QOxDocument::DrawingDocument;    // the kinds that have such styles
        bool (*isOffered)(const ZOxSceneDoc&) = nullptr; // null: in all documents of these kinds
        bool isActiveAllowed = false;                    // the user can make one of the styles the active one
        UINT icon = 0;                                   // a picture of 16 × 16 pixels; 0: that of all styles
    };

    // The sheet is shown for a style; for the collection itself there is the list of its styles.
    StyleType(std::string collection, MakeSheet makeSheet, Options options);
    StyleType(const StyleType&) = delete;
    StyleType& operator=(const StyleType&) = delete;
    ~StyleType();

    const std::string collection;
    const MakeSheet makeSheet;
    const Options options;

    static const std::vector<const StyleType*>& GetAll(); // by the names of their collections
};

template <class Sheet> std::unique_ptr<QVxStylesPropertySheet> MakeStyleSheet(ZOxSceneDoc* document)
{
    if constexpr (std::is_constructible_v<Sheet, ZOxSceneDoc*>)
        return std::make_unique<Sheet>(document);
    else
        return std::make_unique<Sheet>();
}
