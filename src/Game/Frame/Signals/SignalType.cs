namespace Pelmora.Frame.Signals;

/// <summary>What may happen in the game. Beside each event stand the arguments that it carries.</summary>
public enum SignalType
{
    CoreInitializeComplete,
    ColoringDrawerClosed, // ColorDrawer
    SelectColor, // SwatchData
    SelectPattern, // string pattern id
    SelectColoringTool, // ToolType
    SelectColoringToolScale, // float
    SelectBrush, // string brush id
    SelectSticker, // StickerItem, Vector2 screen position
    SelectStamp, // StampItem
    DragSticker, // StickerItem
    RefreshColoringPage,
    Undo,
    Redo,
    RemoveActiveSticker,
    PlacedSticker, // Sticker
    RemovedSticker, // Sticker
    TransformStickerStart, // Sticker
    TransformStickerEnd, // Sticker
    UndoItemAdded,
    SelectStampColor, // SwatchData
    SelectEffect, // EffectItem
    DrawSticker, // Sticker
    HabitatTreasureMoved, // HabitatTreasure
    TriggerReaction, // ReactInfo
    TriggerInvestigate, // InvestigateInfo
    TriggerAttracted, // AttractedInfo
    CostumeDrop, // Vector2, CostumeModule
    CostumeSelect, // CostumeModule
    TreatRemoved, // PetTreat
    PetWashReset,
    EnvObjectDrop, // EnvObject
    LocationInitialized, // LocationController
    LocationLeaving, // LocationController
    CreativityAwarded, // float dust
    RewardEarned, // InvType
    MiniGameRoundFinished, // bool
    MiniGameFinished, // GameSection
    ColoringToolsOpened,
    CostumeDragStart, // CostumeModule
    WebDownloadComplete, // string bundle, AssetUpdateStatus
    LoadingPrepComplete, // int bundles
    LocationEnterFinishing, // string the location left, string destination
    Touch, // Vector3 screen position, int finger: a press that no finger made
    PermissionAskGranted, // PermissionType
    PermissionAskDenied, // PermissionType
    PermissionGranted, // PermissionType
    PermissionDenied, // PermissionType
    DialogManagerInitialized, // bool
    MarkNewsFeedAsUnViewed, // string news item id
    FinishShowNewsAlert, // NewsData
    CaveJewelDropped, // ColorJewel
    CaveJewelPickedUp, // ColorJewel
    MineCartActiviated,
    MineCartRouteComplete,
    SkeletonEvent, // string event name
    ColoringStrokeSaved,
    ColoringStrokeBegan,
    ColoringStrokeEnded,
    TracingRedrawComplete,
    DeleteColoringPage, // string page id, ColoringType
    SessionTimeUp,
    GameInactvity, // float seconds without a touch
    FiveFingerTouch,
    CraftablePartSelect, // CraftablePartModule
    CraftablePartDrop, // Vector2, CraftablePartModule
    CraftableColorSelect, // Color
    CraftableColorDrop, // Color, Vector2
    ActivityComplete, // string activity, such as "PetFeed"
    SpecificActivityComplete, // string activity, string content id
    WorldUnloadScene, // string scene name
    WorldLoadedScene, // string scene name
    QuestObjectFound, // QuestWorldPosition
    ObjectPlacedInWater, // Node, Vector3 where it met the water
    ActivityLaunched, // string destination, bool from the world
    VODialogStateChange, // bool shown
    ChestSelect, // Node
    RainbowRushObstacle, // RainbowRushObstacle
    RainbowRushWall, // RainbowRushWall
    RainbowRushHole, // RainbowRushHole, bool entering
    RainbowRushSpray, // RainbowRushSprayZone
    RainbowRushPaint, // RainbowRushSimpleColorName
    RainbowRushCollect, // RainbowRushCollectable
    RainbowRushSpeed, // RainbowRushSpeedAdjuster
    RainbowRushAnimate, // RainbowRushAnimationTrigger
    ColoringLinesLoaded,
    WorldInteraction, // string interaction, float
    PetDeleted, // string pet id
    WorldPetSpawned, // string pet id
    WorldPetDespawned, // string pet id
    WorldPetTeleported, // string pet id
    EnvObjectDragBegan, // EnvObject
    EnvObjectDragEnded, // EnvObject
    PetEnteredPortal, // string pet id
}
