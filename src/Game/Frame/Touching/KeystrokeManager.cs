namespace Pelmora.Frame.Touching;

public enum Keystroke
{
    One,
    Two,
    Three,
    Four,
    Five,
    Six,
    Seven,
    Eight,
    Nine,
    Zero,
    A,
    B,
    C,
    D,
    E,
    F,
    G,
    H,
    I,
    J,
    K,
    L,
    M,
    N,
    O,
    P,
    Q,
    R,
    S,
    T,
    U,
    V,
    W,
    X,
    Y,
    Z,
}

public delegate void InputKey(Keystroke key);

public interface IKeyListener
{
    void OnKeyDown(Keystroke key);
}

/// <summary>
/// Hands keys to those who try the game out. Children hit keys at random, so it asks the keyboard only when it is told to.
/// </summary>
public sealed class KeystrokeManager : ManagerBase
{
    private InputKey? _keyListeners;

    public void AddKeyListener(InputKey listener) => _keyListeners += listener;
    public void RemoveKeyListener(InputKey listener) => _keyListeners -= listener;

    public void OnKeyDown(Keystroke key) => _keyListeners?.Invoke(key);

    /// <summary>Tells of every digit and letter that went down in this frame, digits first.</summary>
    public void CheckKeyboardInputs()
    {
        if (!IsInitialized)
            return;
        foreach (var key in Enum.GetValues<Keystroke>())
        {
            if (InputState.Current.WasPressed(key < Keystroke.A ? $"{((int)key + 1) % 10}" : $"{key}"))
                OnKeyDown(key);
        }
    }
}
