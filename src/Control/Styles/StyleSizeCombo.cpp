/*
 * Fills the size box from the document's standard and keeps the exact size beside the rounded text
 * shown for it.
 */
#include "Control/Styles/StyleSizeCombo.h"

#include "Ze/StyleUtil.h"

void QVxStyleSizeCombo::Offer(const ZOxSceneDoc& document, std::vector<double> ZExStandardData::* sizes)
{
    const TQuRef<ZExStandardStyle> standard = ZExStandardManager::GetCurrentStandardStyle(document);
    if (!standard || (standard->GetData().*sizes).empty())
        return;
    const double size = GetSize();
    const bool isByLayer = GetIsByLayer();
    const std::vector<std::wstring> texts = ZExStyleUtil::ConvertTextHeights(standard->GetData().*sizes, standard);
    FillSizeList({texts.begin(), texts.end()}, {});
    ShowSize(size, isByLayer);
}

void QVxStyleSizeCombo::ShowSize(double size, bool isByLayer)
{
    m_size = size;
    if (isByLayer)
        SetIsByLayer(true);
    else
        SetCurrentSize(size);
    // Reads back the rounded text, so IsChanged compares like with like: right after showing,
    // GetSize still returns m_size.
    m_shownText = GetCurrentSize();
}
