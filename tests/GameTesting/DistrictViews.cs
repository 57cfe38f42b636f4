using System.Numerics;
using Pelmora.Engine.Input;
using Pelmora.Engine.Scenes;

namespace Pelmora.Testing;

/// <summary>Loads a district beside its own scene, and shows one view of it after the other as the right arrow key is pressed.</summary>
public sealed class DistrictViews : Component
{
    private int _view;

    public string District { get; set; } = "";
    public required Node Eye { get; set; }

    /// <summary>Goes along to the left and right.</summary>
    public required Node Company { get; set; }
    public IReadOnlyList<Vector3> Views { get; set; } = [Vector3.Zero];

    protected override void OnStart() => SceneTree.Current.Load(District);

    protected override void Update()
    {
        if (InputState.Current.WasPressed("Right"))
            _view = (_view + 1) % Views.Count;
        Eye.Position = Views[_view];
        Company.Position = Company.Position with { X = Views[_view].X };
    }
}
