// Tells what stands behind selections. Every document that the application opens has one.
#pragma once

#include "Windows/SmartPtr.h"
#include "tqu/Interface.h"

#include <memory>
#include <string>

class ZOxSceneDoc;
class ZOxSelection;

class QOxSelectionRoot : public QOxInterface
{
public:
    // The whole path of the file for which the selection stands: that of a component, or of the document itself. It
    // stays empty when there is none.
    virtual void GetFilePath(const SmartPtr<ZOxSelection>& selection, std::wstring& path) const = 0;
};
constexpr JAxGUID JAxGuidForQOxSelectionRoot = JAxGUID::FromName("QOxSelectionRoot");
