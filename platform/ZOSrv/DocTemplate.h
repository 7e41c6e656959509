// The kinds of documents that the application opens itself, each with the name and the extension of its files.
#pragma once

#include "KU/Document.h"
#include "MFC/String.h"
#include "ZOSrv/DocSubType.h"

#include <span>

class ZOxDocTemplate
{
public:
    enum DocStringIndex
    {
        filterName = 3, // "Parts (*.qpk)"
        filterExt = 4,  // ".qpk"
    };

    constexpr ZOxDocTemplate(const wchar_t* extension, QOxDocument::EType type, const JAxGUID& subType,
                             uint32_t filterName)
        : extension(extension), type(type), subType(subType), m_filterName(filterName)
    {
    }

    bool GetDocString(CString& text, DocStringIndex index) const; // false when there is none

    static std::span<const ZOxDocTemplate> GetAll();
    // For prompts that offer files of these types of documents: a line for each, and if there are several, first one
    // for all of them.
    static std::wstring GetFileFilter(std::initializer_list<int> types, uint32_t nameOfAll = 0);

    const wchar_t* extension;
    QOxDocument::EType type;
    JAxGUID subType;

private:
    uint32_t m_filterName;
};
