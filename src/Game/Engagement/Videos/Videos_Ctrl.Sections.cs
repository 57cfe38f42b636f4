/*
 * Brings the list of films to a wanted section and switches on the marker of the one in view.
 * Places run from 1 at the top down to 0, and MapSections ties each section id to its place, row
 * and marker. SelectSection starts a glide and OnScroll brakes it near its goal; once
 * FollowTouches has seen a touch, OnScroll sets the markers from the place of the list instead.
 * Load fills _sectionMap first, because until then no section can be found.
 */
namespace Pelmora.Engagement.Videos;

public sealed partial class Videos_Ctrl
{
    // The list jumps so near to a section that the rest is a short glide.
    private const float LongestGlide = 0.2f;
    private const float GlideSpeed = 20_000;
    private const float FeaturedPosition = 1;
    private const float PositionAtFirst = 0.8f;
    private const float BrakeReach = 0.01f;
    private const float BrakePerSecond = 10;
    private const float MarkerLead = 0.1f;

    private Section[] _sectionMap = [];
    private bool _didInteract;
    private float _position;

    public required VideoSection HowItsMadeVideoSection { get; set; }
    public required VideoSection DrawItVideoSection { get; set; }
    public required VideoSection ArtistsVideoSection { get; set; }
    public required VideoSection SpecialVideoSection { get; set; }
    public required VideoSection SpaceVideoSection { get; set; }
    public required VideoSection ChangeItVideoSection { get; set; }

    // Each is shown while its section is in view.
    public required Node HowItsMadeMarker { get; set; }
    public required Node DrawItMarker { get; set; }
    public required Node ArtistsMarker { get; set; }
    public required Node SpecialMarker { get; set; }
    public required Node SpaceMarker { get; set; }
    public required Node ChangeItVideoMarker { get; set; }

    /// <summary>Moves the whole list.</summary>
    public required ScrollView VideosScroll { get; set; }

    /// <summary>Lets the list glide to a section; to its upper end when none is named.</summary>
    public void SelectSection(string id)
    {
        _didInteract = false;
        if (id.Length == 0)
        {
            VideosScroll.Position = new(0, PositionAtFirst);
            id = Featured;
        }

        foreach (var section in _sectionMap)
            section.Marker.IsSwitchedOn = section.Id == id;
        var wanted = FindSection(id);
        // An unknown id ends here with all markers off and the list unmoved. Featured has no entry
        // in the map either, but goes on to FeaturedPosition.
        if (wanted == null && id != Featured)
            return;

        _position = wanted?.Position ?? FeaturedPosition;
        var way = VideosScroll.Position.Y - _position;
        var side = way >= 0 ? 1 : -1;
        var distance = Math.Abs(way);
        // From 0.04 to DrawIt at 0.7 the way is -0.66, so the list jumps to 0.5 and glides the
        // last 0.2 with a velocity of -4000.
        if (distance > LongestGlide)
        {
            distance = LongestGlide;
            VideosScroll.Position = new(0, _position + side * distance);
        }

        VideosScroll.Velocity = new(0, side * GlideSpeed * distance);
    }

    /// <summary>The list has moved.</summary>
    public void OnScroll(Vector2 position)
    {
        // Without a touch, each call within 0.01 of the goal takes off part of the speed, a fifth
        // when the frame lasts 0.02 seconds. The clamp keeps a frame longer than 0.1 seconds from
        // turning the list back.
        if (_didInteract)
            SetCurrentMarker(position.Y - MarkerLead);
        else if (Math.Abs(position.Y - _position) < BrakeReach)
            VideosScroll.Velocity *= new Vector2(1, 1 - Math.Clamp(Clock.DeltaSeconds * BrakePerSecond, 0, 1));
    }

    /// <summary>From top to bottom, with the places of the list that show them.</summary>
    private Section[] MapSections() =>
    [
        new("HowItsMade", 0.86f, HowItsMadeVideoSection, HowItsMadeMarker),
        new("DrawIt", 0.7f, DrawItVideoSection, DrawItMarker),
        new("Artists", 0.54f, ArtistsVideoSection, ArtistsMarker),
        new("Special", 0.37f, SpecialVideoSection, SpecialMarker),
        new("Space", 0.19f, SpaceVideoSection, SpaceMarker),
        new("ChangeIt", 0.04f, ChangeItVideoSection, ChangeItVideoMarker),
    ];

    private Section? FindSection(string id) => Array.Find(_sectionMap, section => section.Id == id);

    /// <summary>
    /// One touch is remembered until SelectSection runs again, so lifting the finger does not bring
    /// the braking back.
    /// </summary>
    private void FollowTouches() => _didInteract |= InputState.Current.Leading is { IsDown: true };

    private void SetCurrentMarker(float position)
    {
        for (var i = 0; i < _sectionMap.Length; i++)
        {
            // The last section whose place is not below the position is lit, which needs the map
            // in descending order. At 0.65 that is DrawIt (0.7), since Artists (0.54) lies below;
            // above 0.86 no marker is lit.
            var isPast = i < _sectionMap.Length - 1 && _sectionMap[i + 1].Position >= position;
            _sectionMap[i].Marker.IsSwitchedOn = _sectionMap[i].Position >= position && !isPast;
        }
    }

    private sealed record Section(string Id, float Position, VideoSection Row, Node Marker);
}
