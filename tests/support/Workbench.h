// An application with its main window, a part document and a view of it, for tests of what runs inside them.
#pragma once

#include "KU/Document.h"
#include "Windows/Input.h"
#include "ZOSrv/App.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Frame/View.h"

class Workbench : public testing::Test
{
protected:
    Workbench()
    {
        app.m_pMainWnd = frame;
        frame->CreateFrame(L"Test", {0, 0, 640, 480}, WS_POPUP | WS_VISIBLE);
        view = AddView(part);
        Clock::Set(0);
    }
    ~Workbench() override
    {
        while (!app.GetDocuments().empty())
            app.CloseDocument(app.GetDocuments().back().get());
        frame->DestroyWindow();
        app.m_pMainWnd = nullptr;
    }

    ZOxView* AddView(ZOxSceneDoc* document)
    {
        auto* added = new ZOxView(document);
        added->Create({}, {}, WS_CHILD | WS_VISIBLE, {0, 0, 640, 400}, frame, 100);
        frame->RecalcLayout();
        frame->SetActiveView(added);
        added->SetFocus();
        return added;
    }

    // Sends the view a message, as input does.
    void Send(UINT message, WPARAM wParam = 0, LPARAM lParam = 0) { view->SendMessage(message, wParam, lParam); }

    ZOxSceneDocUI& UI() { return *part->UI(); }

    ZOxApp app{L"Test"};
    ZOxMainFrame* frame = new ZOxMainFrame;
    ZOxSceneDoc* part = app.NewDocument(QOxDocument::PartDocument);
    ZOxView* view;
};
