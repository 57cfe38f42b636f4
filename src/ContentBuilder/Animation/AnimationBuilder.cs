using Pelmora.Engine.Animation;
using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder.Animation;

/// <summary>Takes over movements and flat skeletons as they were written, once it is sure that they can be read.</summary>
public sealed class AnimationBuilder : IBuilder
{
    public IReadOnlyList<string> Endings => [".clips", ".skeleton"];
    public bool KeepsResults => false;

    public IEnumerable<AssetFile> Build(Source source)
    {
        var asset = source.Asset(AssetFile.KindOf(source.Path, source.Text), source.Bytes);
        try
        {
            if (asset.Kind == ClipSet.Kind)
                ClipSet.Read(asset);
            else
                SkeletonContent.Read(asset);
        }
        catch (ClipFault fault)
        {
            throw source.Wrong(fault.Reason, fault.Line);
        }

        return [asset];
    }
}
