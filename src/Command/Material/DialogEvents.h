// What the windows of the material and appearance commands tell their interactor. They change nothing themselves: the
// interactor does it, and may write into the packet, which the window reads afterwards.
#pragma once

#include "MvMaterialUI/MaterialInfo.h"

class ZOxTavrineDialogEventPacket
{
public:
    enum EEvent : int
    {
        AddAsset = 0,    // from a library to the document
        CreateAsset = 1, // from a definition
        DuplicateAsset = 2,
        AssignAsset = 3, // to what is selected
        DeleteAsset = 4,
        RenameAsset = 5,
        BrowserClosing = 6, // false: it has to stay
        StartEditor = 7,
        EditorClosed = 8,
        ShowTextureEditor = 9,
        TextureEditorClosing = 10,
        ShowAspectBrowser = 11,
        AspectBrowserClosing = 12,
        ResizeTextureEditor = 13,
        SaveAsset = 14, // as it was edited
        OriginalAsset = 15,
        AssetChanged = 16,
        LibraryAdded = 17,
        BeginPreview = 18,
        NextPreview = 19,
        CancelPreview = 20,
        ApplyPreview = 21,
        DuplicateAsGeneric = 22,
    };

    virtual ~ZOxTavrineDialogEventPacket() = default;
};

class ZOxTavrineMaterialEventPacket : public ZOxTavrineDialogEventPacket
{
public:
    explicit ZOxTavrineMaterialEventPacket(Morvanta::MaterialUI::MaterialInfo material) : material(std::move(material))
    {
    }

    Morvanta::MaterialUI::MaterialInfo material;
};

class ZOxTavrineRenameEventPacket : public ZOxTavrineMaterialEventPacket
{
public:
    ZOxTavrineRenameEventPacket(Morvanta::MaterialUI::MaterialInfo material, std::wstring name)
        : ZOxTavrineMaterialEventPacket(std::move(material)), name(std::move(name))
    {
    }

    std::wstring name;
};

class ZOxTavrineStartEditorEventPacket : public ZOxTavrineMaterialEventPacket
{
public:
    using ZOxTavrineMaterialEventPacket::ZOxTavrineMaterialEventPacket;

    bool flag = false; // passed on to the editor
};

class ZOxTavrineLibraryAddedEventPacket : public ZOxTavrineDialogEventPacket
{
public:
    explicit ZOxTavrineLibraryAddedEventPacket(std::wstring path) : path(std::move(path)) {}

    std::wstring path;
};

class ZOxTavrineStartTextureEditorEventPacket : public ZOxTavrineDialogEventPacket
{
public:
    explicit ZOxTavrineStartTextureEditorEventPacket(bool show) : show(show) {}

    bool show;
};

class ZOxTavrineResizeTextureEditorEventPacket : public ZOxTavrineDialogEventPacket
{
public:
    ZOxTavrineResizeTextureEditorEventPacket(int width, int height) : width(width), height(height) {}

    int width, height;
};

class ZOxTavrineStartAspectBrowserEventPacket : public ZOxTavrineDialogEventPacket
{
public:
    explicit ZOxTavrineStartAspectBrowserEventPacket(bool show) : show(show) {}

    bool show;
};
