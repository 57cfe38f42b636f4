using System.Numerics;
using System.Runtime.InteropServices;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Running;
using SDL;
using static SDL.SDL3;

namespace Pelmora.Engine.Platform;

/// <summary>
/// Tells the game what happens to its window. Mouse and pen are finger 0, whichever button is pressed; when it drags with Ctrl or
/// with the wheel pressed, the mouse stands for two fingers.
/// </summary>
internal sealed unsafe class WindowInput(Window window)
{
    private const float ShakingHand = 20;
    private const ulong EchoNanoseconds = 50_000_000;

    private readonly Dictionary<(SDL_TouchID, SDL_FingerID), int> _fingers = [];
    private readonly Dictionary<SDL_Keycode, string> _keyNames = [];
    private byte _mouseButton;
    private bool _isGrip;
    private bool _isClick;
    private Vector2 _pressedAt;
    private bool _gripTurnsAndSpreads;
    private SDL_MouseButtonEvent _released;

    /// <param name="seconds">When it happened, by the game's unscaled clock.</param>
    public void Take(in SDL_Event happened, double seconds)
    {
        var input = InputState.Current;
        switch (happened.Type)
        {
            // The computer is being shut down, and waits for no answer.
            case SDL_EventType.SDL_EVENT_QUIT:
                Lifecycle.Current.Close();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                if (Lifecycle.Current.AskFirst())
                    window.BringToFront();
                else
                    Lifecycle.Current.Close();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESIZED:
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                window.Measure();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                input.FeedFocusLoss();
                (_mouseButton, _isGrip, _isClick) = (0, false, false);
                _fingers.Clear();
                Lifecycle.Current.Focus(false);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                Lifecycle.Current.Focus(true);
                break;
            case SDL_EventType.SDL_EVENT_AUDIO_DEVICE_ADDED when !happened.adevice.recording:
                App.Current.Get<SoundDevice>().Open();
                break;
            // On a Mac, a link comes as if somebody had dropped it on the window.
            case SDL_EventType.SDL_EVENT_DROP_FILE when Marshal.PtrToStringUTF8((nint)happened.drop.data) is { } link
                && link.Contains("://"):
                Lifecycle.Current.OpenLink(link);
                break;
            case SDL_EventType.SDL_EVENT_LOW_MEMORY:
                Lifecycle.Current.ReportLowMemory();
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION when happened.motion.which != SDL_TOUCH_MOUSEID:
                Move(PlaceOf(happened.motion.x, happened.motion.y), seconds);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN
                when happened.button.which != SDL_TOUCH_MOUSEID && !IsEcho(happened.button):
                Press(happened.button.button, PlaceOf(happened.button.x, happened.button.y), seconds);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when happened.button.which != SDL_TOUCH_MOUSEID:
                Release(happened.button.button, PlaceOf(happened.button.x, happened.button.y), seconds);
                _released = happened.button;
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                input.FeedWheel(new(happened.wheel.x, happened.wheel.y));
                break;
            case SDL_EventType.SDL_EVENT_PINCH_UPDATE:
                input.FeedZoom(happened.pinch.scale);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
            case SDL_EventType.SDL_EVENT_FINGER_UP:
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                Touch(happened.Type, happened.tfinger, seconds);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when IsFullScreenKey(happened.key):
                window.IsFullScreen = !window.IsFullScreen;
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN:
            case SDL_EventType.SDL_EVENT_KEY_UP:
                input.FeedKey(NameOf(happened.key.key), happened.key.down);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                input.FeedText(Marshal.PtrToStringUTF8((nint)happened.text.text) ?? "");
                break;
        }
    }

    private static bool IsFullScreenKey(in SDL_KeyboardEvent key) =>
        !key.repeat
        && (key.key == SDL_Keycode.SDLK_F11 || key.key == SDL_Keycode.SDLK_RETURN && (key.mod & SDL_Keymod.SDL_KMOD_ALT) != 0);

    /// <summary>
    /// On X11, SDL tells twice of a click that is shorter than some milliseconds, as touchpads and remote desktops make them. No
    /// hand clicks again so soon.
    /// </summary>
    private bool IsEcho(in SDL_MouseButtonEvent press) =>
        (press.button, press.x, press.y) == (_released.button, _released.x, _released.y)
        && press.timestamp < _released.timestamp + EchoNanoseconds;

    private void Press(byte button, Vector2 position, double seconds)
    {
        // Small hands press several buttons at once; only the first one counts, until it is let go.
        if (_mouseButton != 0 || _fingers.ContainsValue(0))
            return;

        _mouseButton = button;
        _gripTurnsAndSpreads = button == SDL_BUTTON_LEFT;
        // Small hands draw with whichever of the two large buttons they find.
        _isGrip = button == SDL_BUTTON_MIDDLE || (SDL_GetModState() & SDL_Keymod.SDL_KMOD_CTRL) != 0;
        // They mean a tap as long as they do not drag.
        (_isClick, _pressedAt) = (_isGrip, position);
        if (!_isClick)
            Feed(TouchPhase.Began, position, seconds);
    }

    private void Move(Vector2 position, double seconds)
    {
        if (_mouseButton == 0 || _isClick && Vector2.Distance(position, _pressedAt) < ShakingHand)
        {
            InputState.Current.FeedPointer(position);
            return;
        }

        Feed(_isClick ? TouchPhase.Began : TouchPhase.Moved, position, seconds);
        _isClick = false;
    }

    private void Release(byte button, Vector2 position, double seconds)
    {
        if (button != _mouseButton)
            return;
        if (_isClick)
        {
            _isGrip = false;
            Feed(TouchPhase.Began, _pressedAt, seconds);
        }

        Feed(TouchPhase.Ended, _isClick ? _pressedAt : position, seconds);
        (_mouseButton, _isClick) = (0, false);
    }

    private void Feed(TouchPhase phase, Vector2 position, double seconds)
    {
        if (_isGrip)
            InputState.Current.FeedGrip(phase, position, _gripTurnsAndSpreads);
        else
            InputState.Current.Feed(0, phase, position, seconds);
    }

    private void Touch(SDL_EventType type, in SDL_TouchFingerEvent touch, double seconds)
    {
        // A pen is told of twice, as a finger and as a mouse; the mouse also hovers.
        if (touch.touchID == SDL_PEN_TOUCHID)
            return;

        var key = (touch.touchID, touch.fingerID);
        if (type == SDL_EventType.SDL_EVENT_FINGER_DOWN)
            _fingers[key] = FreeFinger();
        if (!_fingers.TryGetValue(key, out var finger))
            return;

        var phase = type switch
        {
            SDL_EventType.SDL_EVENT_FINGER_DOWN => TouchPhase.Began,
            SDL_EventType.SDL_EVENT_FINGER_MOTION => TouchPhase.Moved,
            SDL_EventType.SDL_EVENT_FINGER_UP => TouchPhase.Ended,
            _ => TouchPhase.Cancelled,
        };
        InputState.Current.Feed(finger, phase, PlaceOf(touch.x * window.Size.X, touch.y * window.Size.Y), seconds);
        if (phase is TouchPhase.Ended or TouchPhase.Cancelled)
            _fingers.Remove(key);
    }

    private int FreeFinger()
    {
        var finger = _mouseButton == 0 ? 0 : 1;
        while (_fingers.ContainsValue(finger))
            finger++;
        return finger;
    }

    private string NameOf(SDL_Keycode key)
    {
        if (!_keyNames.TryGetValue(key, out var name))
            _keyNames[key] = name = SDL_GetKeyName(key) ?? "";
        return name;
    }

    /// <summary>A mouse that is dragged out of the picture stays at its edge, as a finger would.</summary>
    private Vector2 PlaceOf(float x, float y)
    {
        var screen = App.Current.Get<Screen>();
        var share = (new Vector2(x, window.Size.Y - y) - window.Shown.Min) / window.Shown.Size;
        return Vector2.Clamp(share * screen.Size, Vector2.Zero, screen.Size);
    }
}
