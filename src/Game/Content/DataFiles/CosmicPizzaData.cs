namespace Pelmora.Content.DataFiles;

/// <summary>What pizzas are made of.</summary>
public sealed class CosmicPizzaData : DataFile
{
    public List<Dough> Doughs = [];
    public List<Cheese> Cheeses = [];

    /// <summary>The dough as a ball, rolled flat, and shaped.</summary>
    public sealed class Dough
    {
        public string Id = "";
        [NamesAsset<Texture>] public string Step1Image = "";
        [NamesAsset<Texture>] public string Step2Image = "";
        [NamesAsset<Texture>] public string FinalImage = "";
        [NamesAsset<Picture>] public string Icon = "";
    }

    public sealed class Cheese
    {
        [NamesAsset<Picture>] public string Icon = "";
    }
}
