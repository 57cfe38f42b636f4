/*
 * Holds the texts used as event names, parameter keys and user property names and values, so that
 * the code that logs shares one spelling. Being constants, they are copied into the calling code
 * when it is compiled, so a changed text reaches another assembly only after that is rebuilt. A
 * constant's own name is not a reliable guide to its text, since several differ in case or
 * wording.
 */
namespace Pelmora.Backend.Analytics;

/// <summary>
/// Names of events, in capitals, and of their parameters. Reports are built on the texts, so they stay, slips included.
/// </summary>
public static class AnalyticsStrings
{
    /// <summary>
    /// Event names start here. The longest in this group has 21 characters, within the 40 that
    /// FirebaseMakeValidEventName lets through uncut.
    /// </summary>
    public const string SESSION = "SESSION";
    public const string SESSION_COUNTS = "SESSION_COUNTS";
    public const string LOCATION_ENTERED = "LOCATION_ENTERED";
    public const string LOCATION_EXITED = "LOCATION_EXITED";
    /// <summary>
    /// Logged by MiniGameAnalytics once a child leaves a location, with the counts of that visit.
    /// </summary>
    public const string MINI_GAME_PLAYED = "MINI_GAME_PLAYED";
    public const string REWARD_EARNED = "REWARD_EARNED";
    public const string REWARD_USED = "REWARD_USED";
    public const string COLOR_USED = "COLOR_USED";
    public const string PATTERN_USED = "PATTERN_USED";
    public const string STAMP_USED = "STAMP_USED";
    public const string STICKER_USED = "STICKER_USED";
    public const string TOOL_USED = "TOOL_USED";
    public const string EXPERIENCE_BUILD = "EXPERIENCE_BUILD";
    public const string SAVE_TO_DEVICE = "SAVE_TO_DEVICE";
    public const string VIDEO_VIEW = "VIDEO_VIEW";
    public const string QUICK_NAV = "QUICK_NAV";
    public const string NEWS = "NEWS";
    public const string WINDOW_OPEN = "WINDOW_OPEN";
    public const string PET_NAMING_CHOICE = "PET_NAMING_CHOICE";
    /// <summary>
    /// From here on texts may mix capitals and small letters, so look in reports for the value and
    /// not for the constant's name.
    /// </summary>
    public const string CHALLENGE_VIEWED = "CHALLENGE_Viewed";
    /// <summary>
    /// The text differs in more than case: it starts with WORLD_, which the constant's name does
    /// not show.
    /// </summary>
    public const string AREA_TIME_SPENT = "WORLD_AreaTimeSpent";
    public const string TUTORIAL_VIEWED = "Tutorial_Viewed";
    public const string CHALLENGE_ACCEPTED = "CHALLENGE_Accepted";
    public const string CHALLENGE_COLLECTION = "CHALLENGE_Collection";
    public const string CHALLENGE_COMPLETE = "CHALLENGE_Complete";
    public const string UI_OPEN = "UI_Open";
    /// <summary>
    /// Here the wording differs too: the text says rate, not rating.
    /// </summary>
    public const string RATING_APP = "rate_app";
    public const string RATING_PROMPT = "rate_prompt";
    public const string EVENT_OPEN_BUTTON = "event_open_button";
    public const string EVENT_VIEW = "event_view";
    public const string EVENT_ACTIVITY_LAUNCH = "event_activity_launch";
    /// <summary>
    /// A separate event from EVENT_ACTIVITY_LAUNCH, whose text only adds a prefix; mixing them up
    /// compiles without a warning.
    /// </summary>
    public const string ACTIVITY_LAUNCH = "activity_launch";
    public const string EVENT_CLOSE = "event_close";
    public const string QUEST_START = "quest_start";
    public const string QUEST_COMPLETE = "quest_complete";
    public const string QUEST_TASK_START = "quest_task_start";
    public const string QUEST_TASK_COMPLETE = "quest_task_complete";
    public const string QUEST_TASK_PROGRESS = "quest_task_progress";
    public const string QUEST_OPEN = "quest_open";

    /// <summary>
    /// Parameter keys start here. AddSessionParameters adds the first two itself, so a caller that
    /// has already put them in makes it throw.
    /// </summary>
    public const string session_id = "session_id";
    public const string is_first_session = "is_first_session";
    public const string time_spent = "time_spent";
    /// <summary>
    /// Goes along with time_spent: 37 seconds are sent as the number and also as "30-40 seconds",
    /// which groups visits of similar length.
    /// </summary>
    public const string time_spent_bin = "time_spent_bin";
    public const string timestamp = "timestamp";
    public const string name = "name";
    /// <summary>
    /// MiniGameAnalytics sets this only for locations with several kinds of colouring page, so its
    /// absence is normal.
    /// </summary>
    public const string type = "type";
    public const string value = "value";
    public const string id = "id";
    public const string duration = "duration";
    public const string load_time = "load_time";
    /// <summary>
    /// Holds the location's name in MINI_GAME_PLAYED, while creative_id holds its CreativeId.
    /// </summary>
    public const string game_id = "game_id";
    public const string creative_id = "creative_id";
    public const string completed = "completed";
    /// <summary>
    /// Includes awards of dust, since MiniGameAnalytics counts each of those as a round.
    /// </summary>
    public const string rounds_completed = "rounds_completed";
    public const string creativity_points_awarded = "creativity_points_awarded";
    public const string reward_count = "reward_count";
    public const string coloring_activity_count = "coloring_activity_count";
    public const string pet_activity_count = "pet_activity_count";
    public const string lab_activity_count = "lab_activity_count";
    public const string arcade_activity_count = "arcade_activity_count";
    public const string learning_activity_count = "learning_activity_count";
    public const string source = "source";
    public const string location = "location";
    public const string time_left = "time_left";
    public const string time_total = "time_total";
    public const string instance_id = "instance_id";
    public const string view_count = "view_count";
    public const string time_since_start = "time_since_start";
    public const string collection_completed = "collection_completed";
    public const string collection_objective = "collection_objective";
    public const string completion_time = "completion_time";
    public const string video_complete = "video_complete";
    public const string item_views = "item_views";
    public const string total_views = "total_views";
    public const string activity_id = "activity_id";
    public const string tutorial_id = "tutorial_id";
    public const string progress = "progress";
    public const string total = "total";
    /// <summary>
    /// The text has one letter more than the constant's name, so a search of the reports for
    /// area_id does not find it.
    /// </summary>
    public const string area_id = "aread_id";
}

/// <summary>
/// Keys for SetUserProperty. Unlike parameters, which belong to one event, a property stays set
/// until it is given another value.
/// </summary>
public static class UserPropertyNames
{
    /// <summary>
    /// The unusual capital is part of the text that is sent; SetPlatFormUserProperty fills it in.
    /// </summary>
    public const string PlatForm = "PlatForm";
    public const string Player_Profile = "Player_Profile";
}

/// <summary>
/// Three of these match the names in ActivityType; Generalist has no counterpart there.
/// </summary>
public static class UserPropertyValues
{
    public const string Player_Profile_Generalist = "Generalist";
    public const string Player_Profile_Creator = "Creator";
    public const string Player_Profile_Caretaker = "Caretaker";
    public const string Player_Profile_Player = "Player";
}
