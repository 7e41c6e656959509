// Gives every document its user interface. The library that has a richer one than the framework registers its builder.
#pragma once

class ZOxSceneDoc;

class ZOxQOxSceneDocExBuilder
{
public:
    ZOxQOxSceneDocExBuilder(); // the newest one serves the documents that are made from now on
    ZOxQOxSceneDocExBuilder(const ZOxQOxSceneDocExBuilder&) = delete;
    ZOxQOxSceneDocExBuilder& operator=(const ZOxQOxSceneDocExBuilder&) = delete;
    virtual ~ZOxQOxSceneDocExBuilder();

    static ZOxQOxSceneDocExBuilder* Get(); // null: there is none

    virtual void CreateSceneDocExtension(ZOxSceneDoc* document) = 0;
    virtual void DestroySceneDocExtension(ZOxSceneDoc* document) = 0;
};
